/**
 * Draws flags as small SVG images on a 30 by 20 grid, looked up by country code. Three colours
 * fill the width as stripes of 10, starting at x = 0, 10 and 20; a code without an entry, such as
 * "USA", gives undefined.
 */
const bars = (...colours: string[]) =>
  colours.map((colour, at) => `<path fill="${colour}" d="M${at * 10} 0h10v20h-10z"/>`).join('')

const flags: Record<string, string> = {
  CHN: '<path fill="#de2910" d="M0 0h30v20H0z"/><path fill="#ffde00" d="m5 2 1.8 5.4L2.200 4.100h5.600L3.200 7.400z"/>',
  FR: bars('#0055a4', '#fff', '#ef4135'),
  ITA: bars('#009246', '#fff', '#ce2b37'),
  JP: '<path fill="#fff" d="M0 0h30v20H0z"/><circle cx="15" cy="10" r="6" fill="#bc002d"/>',
  SIN: '<path fill="#fff" d="M0 0h30v20H0z"/><path fill="#ee2536" d="M0 0h30v10H0z"/><path fill="#fff" d="M7 1.500a3.600 3.600 0 1 0 0 7 4.200 4.200 0 0 1 0-7z"/>',
}
export const drawFlag = (country: string) =>
  flags[country] && `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 30 20">${flags[country]}</svg>`
