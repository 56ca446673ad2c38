import { myProductOrderNum, queryProductCollectList } from '../../src/api/mall'
import { answer } from '../answer'

// Nothing is sold yet.
answer(myProductOrderNum, () => ({ noPay: 0, sendGoods: 0, shipped: 0, salesReturn: 0 }))
answer(queryProductCollectList, () => ({ list: [], total: 0, pages: 0 }))
