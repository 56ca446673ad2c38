const municipalities = ['北京市', '天津市', '重庆市', '上海市']

/** In a municipality the city is the province. */
export const isMunicipality = (province: string) => municipalities.includes(province)
