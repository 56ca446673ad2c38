import encodeQR from 'qr'
import logo from '../../src/assets/logo.svg?raw'
import type { Poster } from '../partners/posters'
import { area, bar } from './pen'
import { posters } from './scenes'
import download from './words/download.svg?raw'
import slogan from './words/slogan.svg?raw'
import wechat from './words/wechat.svg?raw'

/** An SVG file as a part of another one. Words are outlines: the machine may have no Chinese font. */
const placed = (file: string, x: number, y: number, height: number, more: string) => file.trim()
  .replace('<svg ', `<svg x="${x}" y="${y}" height="${height}" ${more} `)

const looks = {
  app: { scene: 0, words: download, ground: '#2b2e34' },
  wechat: { scene: 1, words: wechat, ground: '#0a7a41' },
}

/** The SVG text of a partner's code, alone or on a poster. */
export function partnerPoster(poster: Poster, address: string) {
  const code = encodeQR(address, 'svg', { ecc: 'medium', border: 2 })
  if (poster === 'code') return code.replace('<svg ', '<svg width="480" height="480" ')
  const { scene, words, ground } = looks[poster]
  return `<svg xmlns="http://www.w3.org/2000/svg" width="900" height="1600" viewBox="0 0 900 1600">${[
    posters[scene]!(),
    placed(slogan, 60, 70, 130, 'width="520" fill="#2b2e34"'),
    area(ground, 'M0 1180h900v420H0z'),
    bar('#fff', 60, 1230, 320, 320, 24), placed(code, 76, 1246, 288, 'width="288"'),
    placed(logo, 430, 1260, 110, 'width="110"'), placed(words, 430, 1420, 66, 'width="396" preserveAspectRatio="xMinYMid" fill="#fff"'),
  ].join('')}</svg>`
}
