import { isMunicipality } from '../places/municipalities'

/** The city of a partner's record, which has one word for all municipalities. */
export const partnerCity = (province: string, city: string) => isMunicipality(province) ? '直辖市' : city
