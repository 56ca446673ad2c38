/**
 * How long a picture that is stored may be, when a photograph may have `usual` pixels. A long screenshot stays as wide as one
 * of a single screen: else nobody could read it.
 */
export function longestSide({ width, height }: { width: number; height: number }, usual: number) {
  const shape = Math.max(width, height) / Math.min(width, height)
  return Math.min(
    usual * Math.max(1, shape / 2.25),
    Math.sqrt(1.6e7 * shape), // old iPhones draw no more than 16 million pixels
    16383, // nor has WebP a longer side
  )
}
