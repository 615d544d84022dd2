/*
 * Draws gifts as SVG fragments whose paints, such as url(#leather), come from the enclosing svg,
 * so one drawing serves for every colour. Later shapes cover earlier ones. The view in
 * goods-picture.ts shows x from 100 to 700 and y from 120 to 720, which limits the room for
 * changes.
 */
import { shadow } from './studio.ts'

/**
 * Both loops start and end at the given point and mirror each other around x; the knot comes last
 * to hide where they meet.
 */
const ribbon = (x: number, y: number) =>
  `<path d="M${x} ${y}C${x - 40} ${y - 110} ${x - 150} ${y - 90} ${x - 120} ${y - 20}C${x - 100} ${y + 14} ${x - 40} ${y + 6} ${x} ${y}C${x + 40} ${y + 6} ${x + 100} ${y + 14} ${x + 120} ${y - 20}C${x + 150} ${y - 90} ${x + 40} ${y - 110} ${x} ${y}Z" fill="none" stroke="url(#metal)" stroke-width="22" stroke-linejoin="round"/><circle cx="${x}" cy="${y - 4}" r="20" fill="url(#metal)"/>`
/**
 * Here x is the middle and the base stays at y = 640. With x = 290, width 150 and height 300 the
 * body starts at 215, 340. The cap overlaps it by 6 units at any height, and the label needs a
 * width above 32.
 */
const flacon = (x: number, width: number, height: number) =>
  `${shadow(640, width, x)}<rect x="${x - width / 2}" y="${640 - height}" width="${width}" height="${height}" rx="18" fill="url(#leather)"/><rect x="${x - width / 2}" y="${640 - height}" width="${width}" height="${height}" rx="18" fill="url(#lamp)"/><rect x="${x - width / 4}" y="${580 - height}" width="${width / 2}" height="66" rx="8" fill="url(#metalAcross)"/><rect x="${x - width / 2 + 16}" y="${640 - height * 0.62}" width="${width - 32}" height="${height * 0.3}" rx="4" fill="#f6f1e8"/><path d="M${x - width / 4} ${640 - height * 0.5}h${width / 2}M${x - width / 6} ${640 - height * 0.42}h${width / 3}" stroke="#7a6f62" stroke-width="5"/>`

/** The drawings of gifts. */
export const gifts = {
  // The largest offset is drawn first, so each nearer layer leaves a strip of 12 units showing at
  // the right and bottom.
  scarf: () =>
    `<g transform="rotate(-8 400 420)"><rect x="196" y="216" width="436" height="436" rx="10" fill="#4b4037" opacity=".45" filter="url(#blur18)"/>${[24, 12, 0].map((fold) => `<rect x="${180 + fold}" y="${200 + fold}" width="420" height="420" rx="14" fill="url(#leather)" stroke="#000" stroke-opacity=".3" stroke-width="2"/>`).join('')}<rect x="204" y="224" width="372" height="372" fill="#f3ead9"/><rect x="222" y="242" width="336" height="336" fill="url(#leatherLight)"/><rect x="222" y="242" width="336" height="336" fill="url(#print)"/><circle cx="390" cy="410" r="96" fill="#f3ead9"/><circle cx="390" cy="410" r="74" fill="none" stroke="url(#metal)" stroke-width="14"/><path d="M390 350L408 392L450 410L408 428L390 470L372 428L330 410L372 392Z" fill="url(#leather)"/><path d="M180 200H600L180 620Z" fill="#fff" opacity=".1"/></g>`,
  care: () =>
    `${flacon(290, 150, 300)}${flacon(466, 130, 220)}${shadow(656, 150, 590)}<rect x="530" y="560" width="130" height="34" rx="12" fill="url(#metalAcross)"/><path d="M540 594H650L642 654H548Z" fill="#d9c3a0"/><path d="M556 598V650M574 598V650M592 598V650M610 598V650M628 598V650" stroke="#8c7350" stroke-width="4"/>`,
  // The wick's tip at y = 306 is covered by the flame, which starts at 312 and so must follow it.
  candle: () =>
    `${shadow(650, 290)}<path d="M262 350H538V616Q538 650 504 650H296Q262 650 262 616Z" fill="url(#leather)"/><path d="M262 350H538V616Q538 650 504 650H296Q262 650 262 616Z" fill="url(#lamp)"/><ellipse cx="400" cy="350" rx="138" ry="30" fill="#fbf4e6"/><ellipse cx="400" cy="350" rx="138" ry="30" fill="none" stroke="url(#metal)" stroke-width="8"/><path d="M400 350V306" stroke="#3b2f25" stroke-width="7"/><path d="M400 312C366 282 392 250 400 214C410 250 434 282 400 312Z" fill="#f4a63a"/><path d="M400 310C384 292 394 272 400 254C408 272 416 292 400 310Z" fill="#fff3c4"/><rect x="322" y="444" width="156" height="108" rx="4" fill="#f6f1e8"/><path d="M350 484h100M368 514h64" stroke="#7a6f62" stroke-width="6"/>`,
  // The lid overhangs the box by 20 units on each side, and the dark strip from y = 380 is its
  // shade.
  present: () =>
    `${shadow(650, 400)}<rect x="216" y="366" width="368" height="284" rx="8" fill="url(#leather)"/><rect x="196" y="296" width="408" height="84" rx="10" fill="url(#leatherLight)"/><path d="M216 380H584V396H216Z" fill="#000" opacity=".2"/><rect x="376" y="296" width="48" height="354" fill="url(#metalAcross)"/>${ribbon(400, 292)}`,
}
