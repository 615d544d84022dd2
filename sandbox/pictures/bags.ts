/*
 * Draws bags as strings of SVG markup, joining pieces from the studio helpers with a few paths
 * written in place. Later pieces paint over earlier ones, so the order of the joins is the
 * layering, starting with the shadow on the ground. The paths refer to paints and filters such as
 * url(#metal) and url(#blur4), which the enclosing svg has to define. Shapes are laid out around x
 * = 400, the middle of the 800-unit square that goods-picture.ts crops and banner.ts scales. Keys
 * are also the first part of a look, which is split at hyphens, so a key can't contain one.
 */
import { chain, leather, plate, ring, shadow, stitches, strap } from './studio.ts'

/** All bags stand on the table at y = 620. */
export const bags = {
  /** Quilted, with a flap and a chain. */
  flap: () => {
    // The outline mirrors around x = 400: 196 pairs with 604 and 188 with 612. It widens from 408
    // units near the top to 424 at the bottom.
    const body = 'M196 362Q196 338 222 338H578Q604 338 604 362L612 596Q612 622 586 622H214Q188 622 188 596Z'
    // Starts 12 units above the body (326 against 338) and reaches 4 units further out on each
    // side, so it hides the body's top edge. It is a constant because the same outline serves for
    // both the shade and the leather.
    const flap =
      'M192 350Q192 326 220 326H580Q608 326 608 350L606 474Q604 504 570 508L436 516Q400 520 364 516L230 508Q196 504 194 474Z'
    // The chains come before the leather so that their ends, at y = 336 and 334, vanish under the
    // flap, which begins at 326. Their control points at y = 40 aren't reached: the outer curve
    // peaks at (336 + 3 × 40 + 3 × 40 + 336) / 8 = 114, inside the main view that starts at y =
    // 62. The blurred black copy lies between body and flap, so what shows of it is mainly the rim
    // below the flap's edge.
    return (
      shadow(622, 420) +
      chain('M226 336C196 40 604 40 574 336') +
      chain('M262 334C250 96 550 96 538 334', 11) +
      leather(body, 'leather', 'quilt') +
      `<path d="${flap}" transform="translate(0 9)" fill="#000" opacity=".4" filter="url(#blur4)"/>` +
      leather(flap, 'leatherLight', 'quilt') +
      plate(400, 484, 66, 46, 10) +
      plate(400, 484, 34, 22, 11)
    )
  },
  /** A stiff bag with a top handle, a belt and a padlock. */
  belt: () => {
    // The lower edge is stepped: the sides hang to y = 432, while the middle, from x = 288 to 512,
    // stops at 404. That still leaves room for the belt, which ends at 398.
    const flap = 'M206 330H594L604 432H520L512 404H288L280 432H196Z'
    // The belt spans y = 372 to 398, so its middle is 385, and the plates and ring on it share
    // that height; move them together. Its stitches run 6 units inside either edge. The handle
    // comes first so that the body and flap cover its ends at y = 336. The last strap ends at 500,
    // 500, exactly where the final ring is put to cover the join. The market banner uses this
    // drawing too.
    return (
      shadow(624, 450) +
      strap('M296 336C296 130 504 130 504 336', 21) +
      leather('M208 332H592L628 606Q628 624 608 624H192Q172 624 172 606Z') +
      stitches('M218 346H582L614 600Q614 611 602 611H198Q186 611 186 600Z') +
      `<path d="${flap}" transform="translate(0 8)" fill="#000" opacity=".35" filter="url(#blur4)"/>` +
      leather(flap, 'leatherLight') +
      leather('M188 372H612V398H188Z', 'leather') +
      stitches('M194 378H606M194 392H606') +
      plate(292, 385, 20, 40, 4) +
      plate(508, 385, 20, 40, 4) +
      ring(400, 385, 17, 7) +
      plate(400, 385, 10, 30, 4) +
      plate(224, 618, 14, 12, 3) +
      plate(576, 618, 14, 12, 3) +
      strap('M470 390C500 430 506 470 500 500', 6) +
      plate(500, 520, 30, 34, 5) +
      ring(500, 500, 9, 4)
    )
  },
  /** An open shopper of printed canvas. */
  shopper: () =>
    shadow(624, 420) +
    strap('M300 330C300 90 500 90 500 330', 15) +
    leather('M176 318H624L606 342H194Z', 'leatherDark') +
    leather('M176 324H624L588 604Q586 624 566 624H234Q214 624 212 604Z', 'leather', 'print') +
    leather('M176 318H624L621 350H179Z', 'leatherLight') +
    stitches('M184 344H616') +
    leather('M206 574H594L588 606Q586 624 566 624H234Q214 624 212 606Z', 'leatherLight') +
    strap('M286 396C286 110 514 110 514 396', 17) +
    leather('M272 368H300V420L286 434L272 420Z', 'leatherLight') +
    leather('M500 368H528V420L514 434L500 420Z', 'leatherLight') +
    plate(286, 386, 9, 9, 5) +
    plate(514, 386, 9, 9, 5),
  /** A soft barrel with a zip and two handles. */
  boston: () =>
    shadow(622, 440) +
    strap('M292 360C292 176 508 176 508 360', 15) +
    leather(
      'M186 426Q190 334 290 330H510Q610 334 614 426L622 584Q622 622 582 622H218Q178 622 178 584Z',
      'leather',
      'print',
    ) +
    `<path d="M214 366Q300 344 400 344T586 366" fill="none" stroke="url(#metal)" stroke-width="7"/>` +
    stitches('M210 376Q300 354 400 354T590 376') +
    leather('M180 566H620L622 584Q622 622 582 622H218Q178 622 178 584Z', 'leatherLight') +
    stitches('M190 576H610') +
    strap('M280 430C280 150 520 150 520 430', 18) +
    leather('M260 404H300V452Q280 478 260 452Z', 'leatherLight') +
    leather('M500 404H540V452Q520 478 500 452Z', 'leatherLight') +
    ring(280, 410, 13) +
    ring(520, 410, 13) +
    plate(592, 392, 14, 40, 5),
  /** Gathered by a cord. */
  bucket: () =>
    shadow(624, 370) +
    strap('M240 380C200 60 600 60 560 380', 11) +
    leather('M236 352Q400 312 564 352L546 392H254Z', 'leatherDark') +
    leather(
      'M236 354Q264 376 292 358Q320 380 348 360Q376 382 400 362Q428 382 452 360Q480 380 508 358Q536 376 564 354L594 588Q594 624 556 624H244Q206 624 206 588Z',
    ) +
    `<g fill="none" stroke="#000" stroke-opacity=".2" stroke-width="7" filter="url(#blur4)"><path d="M292 364Q300 440 284 520M348 366Q350 430 344 480M452 366Q452 430 458 480M508 364Q500 440 518 520"/></g>` +
    strap('M238 408Q400 436 562 408', 8) +
    ring(292, 416, 8, 4) +
    ring(348, 421, 8, 4) +
    ring(452, 421, 8, 4) +
    ring(508, 416, 8, 4) +
    strap('M392 426C372 470 380 510 372 540M408 426C430 470 420 500 430 530', 7) +
    plate(372, 548, 13, 26, 5) +
    plate(430, 538, 13, 26, 5) +
    leather('M208 572H592L594 588Q594 624 556 624H244Q206 624 206 588Z', 'leatherLight') +
    stitches('M216 582H584'),
  /** A curved flap and a hanging buckle. */
  saddle: () => {
    // Unlike the flap of the first bag this outline isn't symmetrical; it narrows to a tongue that
    // ends near 396, 552. Shade, leather and seam all derive from it, so a change here moves the
    // three together.
    const flap =
      'M190 398C226 318 560 296 616 388C632 452 570 474 500 486C460 494 452 548 396 552C330 556 336 500 300 488C236 476 176 450 190 398Z'
    // The seam is the flap's own outline shrunk to .84. Scaling works from the origin, so the
    // shift of 64, 66 brings it back: the point 400, 412.5 stays put, since 400 × .84 + 64 = 400.
    // The tongue's end at y = 552 lands at about 530, some 22 units inside the edge. Another scale
    // s needs a shift of 400 × (1 - s) and 412.5 × (1 - s). The short strap and last ring hang at
    // x = 396, in line with the tongue.
    return (
      shadow(620, 300) +
      strap('M214 372C250 150 552 140 596 372', 26) +
      stitches('M214 372C250 150 552 140 596 372') +
      leather('M190 400C220 330 580 320 616 392C634 500 594 620 440 622C270 624 176 560 190 400Z') +
      `<path d="${flap}" transform="translate(2 10)" fill="#000" opacity=".38" filter="url(#blur4)"/>` +
      leather(flap, 'leatherLight') +
      `<g transform="translate(64 66) scale(.84)">${stitches(flap)}</g>` +
      ring(216, 388, 17, 8) +
      ring(594, 384, 17, 8) +
      strap('M396 500V536', 14) +
      ring(396, 560, 20, 9)
    )
  },
  /** A small rounded box with a zip and a tassel. */
  camera: () =>
    shadow(622, 400) +
    chain('M216 400C170 60 630 60 584 400', 10) +
    leather(
      'M200 414Q200 346 270 346H530Q600 346 600 414V560Q600 622 536 622H264Q200 622 200 560Z',
      'leather',
      'quilt',
    ) +
    leather('M206 402Q212 346 270 346H530Q588 346 594 402Q400 380 206 402Z', 'leatherLight') +
    `<path d="M222 386Q400 364 578 386" fill="none" stroke="url(#metal)" stroke-width="8"/><path d="M222 386Q400 364 578 386" fill="none" stroke="#000" stroke-opacity=".4" stroke-width="2" stroke-dasharray="3 4"/>` +
    plate(560, 388, 24, 14, 5) +
    strap('M566 396C580 420 574 440 576 452', 5) +
    strap('M568 462L562 530M576 462V536M584 462L590 530', 8) +
    plate(576, 458, 26, 16, 5) +
    plate(400, 512, 56, 38, 19) +
    plate(400, 512, 30, 14, 7),
  /** Square and upright, with two arched handles. */
  lady: () =>
    shadow(624, 380) +
    strap('M308 350C300 110 500 110 492 350', 17) +
    leather('M212 350H588L606 606Q606 624 588 624H212Q194 624 194 606Z', 'leather', 'quilt') +
    leather('M206 340H594V366H206Z', 'leatherLight') +
    stitches('M212 359H588') +
    strap('M296 392C286 96 514 96 504 392', 19) +
    ring(296, 396, 20, 8) +
    ring(504, 396, 20, 8) +
    leather('M284 414H308V446H284Z', 'leatherLight') +
    leather('M492 414H516V446H492Z', 'leatherLight') +
    chain('M504 420C520 450 524 470 520 490', 7) +
    ring(512, 508, 12, 6) +
    plate(526, 530, 10, 34, 5),
  /** A long purse, closed by a clasp. */
  wallet: () =>
    shadow(600, 470) +
    `<g transform="rotate(-4 400 480)">` +
    leather('M170 372Q170 352 192 352H608Q630 352 630 372V590Q630 610 608 610H192Q170 610 170 590Z') +
    `<path d="M170 372H630V506H170Z" transform="translate(0 8)" fill="#000" opacity=".35" filter="url(#blur4)"/>` +
    leather('M168 370Q168 350 192 350H608Q632 350 632 370V484Q632 504 608 504H192Q168 504 168 484Z', 'leatherLight') +
    stitches('M180 374Q180 362 194 362H606Q620 362 620 374V482Q620 493 606 493H194Q180 493 180 482Z') +
    plate(400, 494, 62, 30, 15) +
    '</g>',
}
