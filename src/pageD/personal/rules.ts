/** The longest texts that a profile takes. */
export const longest = {
  name: 32,
  lbAutograph: 100,
  lbNowModels: 50,
  lbEmergencyContactName: 32,
  lbEmergencyContactPhone: 20,
}

/** How well somebody rides: by its number from the real-name form, by its name from the profile editor. */
export const experienceLevels = ['初级', '中级', '高级']
