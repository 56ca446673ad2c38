/*
 * Turns the table of placements into advertisements, and adds one release of the app.
 */
import { advertisements, appReleases } from '../tables'
import { insert, picture } from './tools'

/** Each picture with the article that a tap on it opens. */
const placements: Record<string, Record<string, string>> = {
  home_banner: { 'banner-1': 'first_ride', 'banner-2': 'mountain_ride', 'banner-3': 'riding_gear', 'banner-4': 'long_ride' },
  home_hot_list: { 'poster-1': 'mountain_ride' },
  home_rent_list: { 'poster-2': 'long_ride' },
  home_sale_list: { 'poster-3': 'riding_gear' },
}

export function seedHome() {
  // Positions count from 0 within each placement, in the order written above: banner-3 gets 2 and
  // opens /html/riding_gear.html.
  insert(advertisements, Object.entries(placements).flatMap(([placement, shown]) =>
    Object.entries(shown).map(([name, article], position) =>
      ({ placement, position, adImgUrl: picture(name), adOpenUrl: `/html/${article}.html` }))))
  insert(appReleases, [{ type: 1, versionnumber: '2.6.6', updateaddress: '' }])
}
