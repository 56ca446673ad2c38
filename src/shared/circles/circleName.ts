import type { Circle } from '../../api/circle'
import { isFilled } from '../people/person'

type Named = Pick<Circle, 'circlename' | 'cityName' | 'brandName'> & Partial<Pick<Circle, 'circletype' | 'vehiclename' | 'modelsName'>>

/** How a car-model circle is written; the others have one name everywhere. */
const forms = {
  usual: ({ brandName, vehiclename }: Named) => [brandName, vehiclename].filter(isFilled).join('-'),
  /** Where there is room */
  wide: ({ brandName, vehiclename }: Named) => [brandName, vehiclename].filter(isFilled).join(' - '),
  /** By the type of its motorcycles, below a small picture */
  compact: ({ brandName, modelsName }: Named) => [brandName, modelsName].filter(isFilled).join('-'),
  brand: ({ brandName }: Named) => brandName ?? '',
}

/** A circle's name, by its kind: a region circle is called after its city, whatever `circlename` it has besides. */
export function circleName(circle: Named, form: keyof typeof forms = 'usual') {
  if (circle.circletype === 1) return circle.circlename ?? ''
  if (circle.circletype === 2) return circle.cityName ?? ''
  // Some lists don't tell the kind.
  return forms[form](circle) || circle.circlename || circle.cityName || ''
}

export const circleKinds = { 1: '兴趣圈子', 2: '地域圈子', 3: '车型圈子' } as const
/** What kind of circle this is, as its pages call it. */
export const kindOfCircle = (circletype: number | string) => new Map(Object.entries(circleKinds)).get(String(circletype)) ?? ''
