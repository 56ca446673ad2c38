import { Popup } from 'vant'

/** A chunk of its own: `PagePopup` loads the control when it is wanted. */
export default Popup
