/** Where a position lies on the square map of the world: from 0 in the west and north to 1 in the east and south. */

export interface Position {
  longitude: number
  latitude: number
}

export const onMap = ({ longitude, latitude }: Position) => ({
  x: (longitude + 180) / 360,
  y: 0.5 - Math.log(Math.tan(Math.PI / 4 + latitude * Math.PI / 360)) / (2 * Math.PI),
})

export const fromMap = ({ x, y }: { x: number; y: number }): Position => ({
  longitude: x * 360 - 180,
  latitude: Math.atan(Math.sinh(Math.PI * (1 - 2 * y))) * 180 / Math.PI,
})
