/** The longest texts that a profile takes. */
export const longest = {
  name: 32,
  lbAutograph: 100,
  lbNowModels: 50,
  lbEmergencyContactName: 32,
  lbEmergencyContactPhone: 20,
}
