import { provinces } from '../../src/shared/places/regionTree'

const cities = provinces.flatMap(({ children }) => children.map(({ label }) => label)).filter(label => label.endsWith('市'))

/** The city that a place names, without its "市": a post from elsewhere, or from nowhere, is for all cities. */
export const cityIn = (location: string) => cities.find(city => location.includes(city))?.slice(0, -1)
