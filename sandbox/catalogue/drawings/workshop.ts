/*
 * Builds SVG markup for workshop goods, from storage and safety gear to supplies and consumables,
 * as strings in an area of 400 × 400. Four private groups hold the drawings and are merged at the
 * end into the one exported object, which the index merges again with the other sets. A drawing
 * joins shapes from back to front, so the order of the terms decides what stays visible. Loops
 * compute repeated parts from an index, and their steps are matched to the shapes around them.
 * Gradient colours depend on definePaints being present in the same picture.
 */
import {
  BAR,
  BODY,
  blade,
  box,
  type Drawing,
  disc,
  GLASS,
  GREY,
  groundShadow,
  hexagon,
  INK,
  oval,
  PALE,
  path,
  RUBBER,
  repeat,
  ring,
  SHADE,
  STEEL,
  shine,
  stroke,
  TRIM,
  turn,
} from './pen'

/** Products for garages, storage, climbing and transport. */
const garage = {
  // The dark grip starts at (346, 132), a point on the line of the handle from (300, 250) to (372,
  // 66). If the handle moves, work out this point again or the grip leaves the line.
  floorJack: ({ label }) =>
    groundShadow(200, 336, 180) +
    stroke('M300 250L372 66', BAR, 13) +
    stroke('M346 132L372 66', INK, 19) +
    path('M36 262H300L352 250C368 248 376 262 372 276L364 304H54C40 304 32 290 32 278Z', BODY) +
    path('M252 262L98 168L82 190L200 272Z', SHADE) +
    path('M70 160H122V176H70Z', STEEL) +
    path('M60 146H132V162H60Z', INK) +
    label(176, 284, 150, 22) +
    disc(66, 312, 25, INK) +
    disc(66, 312, 12, GREY) +
    disc(328, 314, 22, INK) +
    disc(328, 314, 10, GREY) +
    box(236, 228, 66, 38, GREY, 6) +
    disc(252, 262, 9, PALE),

  // The ram continues behind the collar and the body, which are painted later. The size stands
  // below the label, and without a size that part of the body just stays plain.
  bottleJack: ({ label, measure }) =>
    groundShadow(200, 356, 100) +
    box(180, 44, 40, 110, BAR, 3) +
    box(166, 34, 68, 18, GREY, 5) +
    repeat(6, i => box(180, 66 + i * 11, 40, 3, GREY)) +
    path('M146 146H254V168H146Z', STEEL) +
    path('M138 166H262V320H138Z', BODY) +
    box(138, 166, 18, 154, 'rgba(255,255,255,.28)') +
    path('M110 316H304L312 350H100Z', SHADE) +
    path('M264 262H302V320H264Z', SHADE) +
    stroke('M284 262V236L356 190', INK, 11) +
    label(200, 234, 104, 30) +
    measure(200, 275, 120, 24),

  // The cables start behind the case, which hides their upper ends. The needle starts at x 161,
  // the middle of the scale between 114 and 208. The arc needs a radius of at least 47, half that
  // distance, or the renderer enlarges it.
  batteryCharger: ({ label }) =>
    groundShadow(200, 320, 150) +
    stroke('M92 290C60 356 120 372 158 350', '#d8222a', 8) +
    stroke('M306 290C344 356 282 376 242 350', INK, 8) +
    path('M152 334L190 342L204 356L186 364L148 360Z', '#d8222a') +
    path('M248 334L210 342L198 356L214 364L252 360Z', INK) +
    stroke('M144 104C144 66 256 66 256 104', INK, 14) +
    path('M62 118C62 106 70 98 82 98H318C330 98 338 106 338 118V290C338 302 330 310 318 310H82C70 310 62 302 62 290Z', BODY) +
    box(82, 116, 236, 112, INK, 10) +
    box(98, 130, 126, 82, '#f7f4e6', 5) +
    stroke('M114 194A50 50 0 0 1 208 194', '#3a4048', 3) +
    stroke('M161 204L186 156', '#d8222a', 4) +
    disc(270, 170, 27, '#4b525c') +
    stroke('M270 170V148', '#fff', 4) +
    label(200, 266, 190, 36),

  // The two latches are outlines in one path, mirrored around x = 200. The translucent boxes are
  // centred on them at x 112 and 288, so a latch and its box must move together.
  toolbox: ({ label }) =>
    groundShadow(200, 340, 160) +
    path(
      'M128 142V110C128 90 138 80 156 80H244C262 80 272 90 272 110V142H246V116C246 108 244 106 238 106H162C156 106 154 108 154 116V142Z',
      RUBBER,
    ) +
    path('M62 140H338C352 140 360 150 360 162V204H40V162C40 150 48 140 62 140Z', BODY) +
    path('M44 204H356L348 318C348 328 340 334 330 334H70C60 334 52 328 52 318Z', RUBBER) +
    label(200, 176, 150, 30) +
    path(
      'M92 182H132V240C132 246 128 250 122 250H102C96 250 92 246 92 240ZM268 182H308V240C308 246 304 250 298 250H278C272 250 268 246 268 240Z',
      TRIM,
    ) +
    box(102, 220, 20, 10, 'rgba(0,0,0,.3)', 3) +
    box(278, 220, 20, 10, 'rgba(0,0,0,.3)', 3) +
    stroke('M76 276H324M78 296H322', '#59616b', 4) +
    shine('M64 150H336'),

  // The lists give the top and height of five drawers, with 6 units between neighbours: 100 + 30 +
  // 6 is 136, and 208 + 54 + 6 is 268. The handles have their own list of tops. All lists need one
  // entry per drawer, as a missing one would write "undefined" into the markup.
  toolCart: ({ label }) =>
    groundShadow(200, 366, 130) +
    path('M70 62H330C338 62 342 68 342 74V88H58V74C58 68 62 62 70 62Z', RUBBER) +
    box(66, 88, 268, 250, BODY, 4) +
    repeat(
      5,
      i =>
        box(80, [100, 136, 172, 208, 268][i]!, 240, [30, 30, 30, 54, 56][i]!, SHADE, 4) +
        box(130, [106, 142, 178, 216, 276][i]!, 140, 9, STEEL, 4),
    ) +
    label(200, 308, 120, 22, '#ffffff') +
    stroke('M342 96H364V188H342', GREY, 9) +
    [92, 308].map(x => box(x - 7, 336, 14, 10, GREY) + disc(x, 352, 15, INK) + disc(x, 352, 6, GREY)).join(''),

  // The goods stand on the boards, whose upper edge is 12 above the listed y. For the board at 128
  // this is 116, which equals 74 + 42 for the first box. Variant 0 leaves out one box. The posts
  // come after the boards to cover their ends.
  shelf: ({ variant }) =>
    groundShadow(200, 368, 140) +
    [56, 128, 200, 272, 344]
      .map(y => path(`M58 ${y - 12}H342V${y + 4}H58Z`, BODY) + box(58, y - 12, 284, 3, 'rgba(255,255,255,.5)'))
      .join('') +
    box(50, 30, 17, 336, SHADE, 3) +
    box(333, 30, 17, 336, SHADE, 3) +
    repeat(14, i => disc(58.5, 44 + i * 23, 2.6, PALE) + disc(341.5, 44 + i * 23, 2.6, PALE)) +
    box(84, 74, 66, 42, '#c99a63', 2) +
    box(112, 74, 10, 42, '#e8c99b') +
    box(170, 86, 48, 30, RUBBER, 4) +
    (variant === 0 ? '' : box(236, 148, 74, 40, '#c99a63', 2)) +
    box(92, 216, 88, 44, TRIM, 5) +
    box(226, 226, 60, 34, STEEL, 4) +
    box(100, 296, 74, 36, RUBBER, 4) +
    box(206, 284, 100, 48, '#c99a63', 2) +
    box(250, 284, 12, 48, '#e8c99b'),

  // The rear legs and rungs come first, since the front covers them. Variant 1 has yellow front
  // rails instead of grey ones. The top cap and the feet are last and hide the ends of the rails.
  ladder: ({ variant }) =>
    groundShadow(200, 366, 140) +
    stroke('M216 46L318 360M248 46L350 352', GREY, 10) +
    repeat(4, i => stroke(`M${244 + i * 23} ${110 + i * 66}L${276 + i * 23} ${108 + i * 66}`, GREY, 6)) +
    stroke('M160 46L64 360M232 46L196 360', variant === 1 ? '#f2b01e' : '#c3cad1', 14) +
    repeat(6, i => {
      // Going down 46 moves the left rail by about 14 and the right one by about 5, hence the
      // factors below. Step 0 spans x 157 to 225 at y 88, and step 5 spans 87 to 200 at y 318.
      const y = 88 + i * 46
      // The grey strip starts 11 below the top of the step and is 4 high, so it ends level with
      // the lower edge at y + 15. Its width grows by 9 per step, the difference between the
      // factors 14 and 5.
      return (
        path(`M${157 - i * 14} ${y}H${225 - i * 5}L${228 - i * 5} ${y + 15}H${153 - i * 14}Z`, STEEL) +
        box(157 - i * 14, y + 11, 69 + i * 9, 4, GREY)
      )
    }) +
    path('M142 30H262L266 54H138Z', BODY) +
    path('M52 352H80V370H52ZM184 352H210V370H184Z', INK) +
    path('M308 352H332V368H308ZM340 344H362V360H340Z', INK),

  // The coloured grip follows the first part of the frame: (62, 210) lies on the line from (22,
  // 178) to (168, 296). The wheel and the legs both reach down to about y 352.
  wheelbarrow: ({ label }) =>
    groundShadow(200, 356, 160) +
    stroke('M22 178L168 296L316 300M220 290L206 344M262 290L276 344M196 346H286', '#3a4048', 11) +
    stroke('M22 178L62 210', TRIM, 18) +
    path('M92 138H378L322 268C318 278 312 282 302 282H184C172 282 164 278 158 268Z', BODY) +
    path('M82 128H386C392 128 394 142 386 144H82C74 142 76 128 82 128Z', SHADE) +
    label(234, 208, 150, 36) +
    disc(338, 312, 40, INK) +
    disc(338, 312, 23, TRIM) +
    disc(338, 312, 7, PALE),

  // The body hides the ends of the shackle, including their round caps. Only the upper band, from
  // y 178 to 222, takes the brand colour, and the label is centred in it. The band repeats the top
  // outline of the body.
  padlock: ({ label }) =>
    groundShadow(200, 356, 100) +
    stroke('M132 190V128C132 30 268 30 268 128V190', GREY, 32) +
    stroke('M126 190V128C126 22 272 22 274 124', '#eef1f3', 6) +
    path(
      'M92 178H308C320 178 326 186 326 196V320C326 338 316 348 298 348H102C84 348 74 338 74 320V196C74 186 80 178 92 178Z',
      '#c9963c',
    ) +
    path('M92 178H308C320 178 326 186 326 196V222H74V196C74 186 80 178 92 178Z', BODY) +
    label(200, 200, 150, 26) +
    disc(200, 272, 19, INK) +
    path('M192 278H208L214 318H186Z', INK) +
    shine('M92 238V316', 8),
} satisfies Record<string, Drawing>

/** Protective clothing and safety products. */
const safety = {
  // Variant 1 swaps the colours: a pale hand with coloured fingers. The label lies on the hand, so
  // it turns dark there and is white otherwise. Both paths contain the same finger outline and
  // must be changed together.
  glove: ({ label, variant }) =>
    path(
      'M118 250C102 214 74 188 60 160C50 138 76 122 94 140L124 176V74C124 50 158 50 158 74V54C158 28 194 28 194 54V60C194 36 230 36 230 60V82C232 62 264 62 264 88V216C264 236 262 244 258 256Z',
      variant === 1 ? PALE : BODY,
    ) +
    path(
      'M122 176V74C124 50 158 50 158 74V54C158 28 194 28 194 54V60C194 36 230 36 230 60V82C232 62 264 62 264 88V130H122Z',
      variant === 1 ? BODY : SHADE,
    ) +
    stroke('M158 74V160M194 60V160M230 82V160', 'rgba(0,0,0,.28)', 4) +
    path('M112 248H264L272 348C272 360 264 366 254 366H126C116 366 108 360 108 348Z', RUBBER) +
    repeat(8, i => stroke(`M${122 + i * 19} 262V352`, '#59616b', 3)) +
    box(108, 250, 160, 13, TRIM, 4) +
    label(194, 204, 108, 26, variant === 1 ? INK : '#ffffff'),

  // The ridge is partly transparent, so the shell shows through it. The brim follows the shell to
  // cover its lower edge, and the buckle sits on the lowest point of the strap, near (200, 346).
  helmet: ({ label }) =>
    path('M54 252C44 140 112 74 206 74S358 142 350 252Z', BODY) +
    path('M166 78C172 58 238 58 244 80L262 252H144Z', SHADE, 'opacity=".45"') +
    stroke('M206 66C210 120 210 190 206 250', 'rgba(255,255,255,.35)', 8) +
    path('M32 246C120 232 292 232 376 246C392 250 392 272 372 274C270 268 130 268 40 276C22 276 18 252 32 246Z', BODY) +
    path('M40 268C130 260 270 260 372 266V274C270 268 130 268 40 276Z', SHADE) +
    stroke('M92 274C96 320 140 346 200 346S304 320 310 272', INK, 8) +
    box(178, 334, 46, 22, INK, 8) +
    label(206, 210, 118, 32) +
    shine('M82 194C92 148 118 118 150 104', 10),

  // The frame hides the inner ends of the strap. The reflections come after the lens, as they
  // would vanish below its solid colour. The label must stay above y 206, where the lens is cut
  // out for the nose.
  goggles: ({ label }) =>
    stroke('M46 192C26 148 18 130 30 112M354 192C374 148 382 130 370 112', INK, 13) +
    path(
      'M40 168C40 142 58 132 84 130C160 122 240 122 316 130C342 132 360 142 360 168C362 220 336 262 286 262C242 262 236 224 200 224S158 262 114 262C64 262 38 220 40 168Z',
      BODY,
    ) +
    path(
      'M58 172C58 154 70 148 88 146C160 140 240 140 312 146C330 148 342 154 342 172C344 214 322 246 286 246C250 246 244 206 200 206S150 246 114 246C78 246 56 214 58 172Z',
      '#bfe3f2',
    ) +
    path('M92 160L140 156L104 232L78 206Z', '#fff', 'opacity=".55"') +
    path('M246 156L268 157L240 212L230 202Z', '#fff', 'opacity=".45"') +
    label(200, 181, 90, 18, '#41647a'),

  // Five laces shift to the right and down with the index. The eyelet repeats the formula for the
  // start of its lace, (182 + 9i, 108 + 22i), so change both together. The sole overlaps the lower
  // edge of the boot.
  boot: ({ label }) =>
    groundShadow(210, 340, 150) +
    path('M92 60H214C220 120 220 160 236 188C262 214 330 210 354 246C366 264 366 290 362 308H84C76 230 104 150 92 60Z', BODY) +
    path('M268 204C318 210 352 226 362 262V308H292C284 268 276 236 268 204Z', SHADE) +
    path('M88 60H218V88H91Z', RUBBER) +
    path('M72 302H368C372 322 366 334 352 334H232L222 326H178L170 336H88C74 336 68 324 72 302Z', INK) +
    repeat(
      5,
      i =>
        stroke(`M${182 + i * 9} ${108 + i * 22}L${222 + i * 10} ${104 + i * 20}`, PALE, 6) +
        disc(182 + i * 9, 108 + i * 22, 5, TRIM),
    ) +
    label(134, 262, 72, 20),

  // The labels turn around their own centres, so they stay in the middle of the cups. After a
  // quarter turn the width of 92 runs vertically and the height of 24 horizontally, which fits the
  // narrow cups.
  earmuffs: ({ label }) =>
    stroke('M92 214C70 30 330 30 308 214', INK, 20) +
    stroke('M110 130C140 54 260 54 290 130', TRIM, 7) +
    path('M52 214C52 180 74 172 100 172H120V322H100C74 322 52 312 52 280Z', BODY) +
    path('M348 214C348 180 326 172 300 172H280V322H300C326 322 348 312 348 280Z', BODY) +
    box(116, 178, 32, 138, RUBBER, 14) +
    box(252, 178, 32, 138, RUBBER, 14) +
    turn(-90, 84, 248, label(84, 248, 92, 24)) +
    turn(90, 316, 248, label(316, 248, 92, 24)),

  // Variant 0 has a rubber shell with only the brow in the brand colour, and the others have a
  // coloured shell with a shaded brow. The three slots lose 8 at both ends per row, so their
  // lengths are 96, 80 and 64, following the chin.
  weldingMask: ({ label, variant }) =>
    path(
      'M200 36C282 36 326 82 326 160C326 250 304 338 200 372C96 338 74 250 74 160C74 82 118 36 200 36Z',
      variant === 0 ? RUBBER : BODY,
    ) +
    path('M200 36C282 36 326 82 326 130C260 96 140 96 74 130C74 82 118 36 200 36Z', variant === 0 ? BODY : SHADE) +
    box(98, 138, 204, 108, INK, 14) +
    box(114, 152, 172, 74, '#123c2b', 7) +
    path('M124 158H190L150 220H124Z', '#3ddc84', 'opacity=".35"') +
    box(150, 230, 100, 10, '#1b3a5c', 3) +
    repeat(3, i => stroke(`M${152 + i * 8} ${286 + i * 20}H${248 - i * 8}`, 'rgba(0,0,0,.4)', 7)) +
    label(200, 74, 130, 28) +
    disc(76, 176, 17, GREY) +
    disc(324, 176, 17, GREY),
} satisfies Record<string, Drawing>

/** Products for painting, compressed air, water, electricity and light. */
const supplies = {
  // The coloured shape inside the pale cup starts lower, at y 70, and looks like its filling. The
  // label is dark grey because it lies on the light steel barrel.
  paintSprayer: ({ label }) =>
    path('M146 34H242C250 34 254 40 254 46L244 126H144L134 46C134 40 138 34 146 34Z', PALE) +
    path('M140 70H248L244 126H144Z', BODY) +
    box(128, 26, 132, 18, INK, 6) +
    box(178, 124, 30, 26, GREY, 3) +
    path('M62 158L98 146H284C304 146 314 160 314 176S304 206 284 206H98L62 194Z', STEEL) +
    path('M62 158L84 151V201L62 194Z', '#c9963c') +
    box(48, 166, 16, 20, GREY, 3) +
    path('M220 200H290L302 336C302 346 296 352 286 352H258C248 352 242 346 242 338Z', BODY) +
    stroke('M196 206C184 246 192 270 216 288', GREY, 11) +
    disc(322, 164, 12, GREY) +
    disc(322, 190, 12, GREY) +
    box(258, 350, 28, 22, BAR, 3) +
    label(180, 176, 120, 24, '#59616b') +
    stroke('M34 160L10 146M32 176H6M34 192L10 206', '#9cc9ec', 5),

  // Variant 1 has a cream roller instead of a brand-coloured one. There is no label, so the brand
  // shows through the gradients only. The handle hides the lower end of the wire.
  paintRoller: ({ variant }) =>
    stroke('M296 92H336V170H200V232', GREY, 11) +
    box(66, 50, 234, 84, variant === 1 ? '#f6efe0' : BODY, 16) +
    repeat(11, i => stroke(`M${84 + i * 20} 58V126`, 'rgba(255,255,255,.25)', 5)) +
    box(56, 62, 14, 60, INK, 5) +
    box(296, 62, 12, 60, INK, 5) +
    path('M182 226H218L226 352C226 368 216 376 200 376S174 368 174 352Z', TRIM) +
    path('M180 262H220L224 322H176Z', RUBBER) +
    disc(200, 358, 6, '#fff'),

  // The bristles start 12 apart and end 13.6 apart, so they spread from x 136–268 to about
  // 126–276, like the shape behind them. The ferrule then covers their upper ends and the coloured
  // tip their lower ones.
  brush: ({ label }) =>
    turn(
      28,
      200,
      200,
      path('M128 228H272L282 356C258 366 142 366 118 356Z', '#d9b98a') +
        repeat(12, i => stroke(`M${136 + i * 12} 232L${126 + i * 13.6} 356`, '#b08b57', 2.5)) +
        path('M119 330L281 330L283 356C258 366 142 366 118 356Z', TRIM) +
        box(124, 160, 152, 72, STEEL, 4) +
        disc(140, 176, 4, GREY) +
        disc(260, 176, 4, GREY) +
        path('M126 162C140 120 178 120 180 72C178 34 184 20 200 20S222 34 220 72C222 120 260 120 274 162Z', BODY) +
        disc(200, 42, 7, '#fff') +
        label(200, 196, 104, 26, '#59616b'),
    ),

  // The ovals come after the body to cover its straight upper edge. The larger one has a radius of
  // 116, half the can's width of 232, so it meets both sides exactly.
  paintCan: ({ label }) =>
    groundShadow(200, 356, 120) +
    stroke('M84 130C70 20 330 20 316 130', GREY, 6) +
    path('M84 108H316V330C316 344 264 354 200 354S84 344 84 330Z', STEEL) +
    path('M84 150H316V308C316 320 264 330 200 330S84 320 84 308Z', BODY) +
    oval(200, 108, 116, 25, GREY) +
    oval(200, 105, 102, 19, TRIM) +
    label(200, 220, 170, 44) +
    box(120, 266, 160, 8, 'rgba(255,255,255,.6)', 4) +
    box(140, 284, 120, 8, 'rgba(255,255,255,.4)', 4),

  // The radii are 22 apart, equal to the width of the dark rings, so the coils touch. The coloured
  // ring of 18 leaves 2 units of dark at both edges as a dividing line. The loose end begins close
  // to the outer coil.
  hose: ({ label }) =>
    [148, 126, 104]
      .map(
        radius =>
          ring(200, 200, radius, '#2b3037', 22) +
          ring(200, 200, radius, 'url(#body)', 18) +
          ring(200, 200, radius + 3, 'rgba(255,255,255,.35)', 3),
      )
      .join('') +
    stroke('M316 288C344 320 336 344 300 354', 'url(#body)', 18) +
    turn(-14, 284, 356, box(248, 344, 46, 24, BAR, 4) + box(238, 348, 14, 16, '#c9963c', 3)) +
    disc(200, 200, 76, '#fff') +
    disc(200, 200, 70, INK) +
    label(200, 200, 108, 32, '#ffffff'),

  // The rubber part repeats the right end of the body, so both outlines must match. The label ends
  // at x 222, before the rubber begins at 230. The whole tool is drawn level and then turned.
  airTool: ({ label }) =>
    turn(
      -30,
      200,
      200,
      box(18, 184, 62, 18, BAR, 4) +
        box(76, 176, 40, 34, GREY, 5) +
        path('M112 168H330C346 168 352 176 352 186V202C352 212 346 220 330 220H112Z', BODY) +
        path('M230 168H330C346 168 352 176 352 186V202C352 212 346 220 330 220H230Z', RUBBER) +
        path('M170 168L300 140C312 138 318 150 308 156L270 168Z', STEEL) +
        box(350, 184, 30, 20, '#c9963c', 3) +
        label(172, 194, 100, 26),
    ),

  // The reading is a fixed text made with write, not the size of the product, so it is the same
  // for all brands. Ten marks at steps of 36 degrees surround the dial, and the first is at the
  // top, where the pointer is. The case hides the ends of the leads.
  multimeter: ({ label, write }) =>
    stroke('M176 338C170 396 70 380 62 300', '#d8222a', 7) +
    stroke('M224 338C236 396 338 380 342 290', INK, 7) +
    path('M54 190H70L72 300H52ZM58 150H66V192H58Z', '#d8222a') +
    path('M334 182H350L352 292H332ZM338 142H346V184H338Z', INK) +
    path('M114 40H286C302 40 310 50 310 64V324C310 340 302 350 286 350H114C98 350 90 340 90 324V64C90 50 98 40 114 40Z', BODY) +
    box(108, 58, 184, 274, RUBBER, 14) +
    box(122, 72, 156, 66, '#c9d6bf', 6) +
    write('220.4', 200, 105, 140, 48, INK) +
    label(200, 154, 110, 18, '#ffffff') +
    disc(200, 228, 52, '#59616b') +
    disc(200, 228, 42, INK) +
    box(194, 190, 12, 50, PALE, 5) +
    repeat(10, i => turn(i * 36, 200, 228, box(198, 169, 4, 8, '#fff'))) +
    disc(160, 310, 11, '#d8222a') +
    disc(200, 310, 11, GREY) +
    disc(240, 310, 11, INK),

  // It takes no ink, which the Drawing type permits, so the brand shows only through the
  // gradients. The rings are 12 apart and 9 wide, which leaves 3 units of the coloured disc
  // visible between the turns of cable.
  cableReel: () =>
    groundShadow(200, 362, 120) +
    stroke('M118 352L152 90C156 62 244 62 248 90L282 352M102 356H298', '#3a4048', 13) +
    disc(200, 208, 116, TRIM) +
    [104, 92, 80, 68].map(radius => ring(200, 208, radius, '#f08a24', 9)).join('') +
    disc(200, 208, 62, BODY) +
    [
      [-24, -18],
      [24, -18],
      [0, 24],
    ]
      .map(([x, y]) => disc(200 + x!, 208 + y!, 17, '#fff') + disc(194 + x!, 208 + y!, 3, INK) + disc(206 + x!, 208 + y!, 3, INK))
      .join('') +
    stroke('M302 240C346 262 340 320 372 330', '#f08a24', 8) +
    box(362, 320, 26, 20, INK, 4),

  // One counter fills a grid of 8 columns and 3 rows. Index 10 is column 2 in row 1, which gives x
  // 82 + 62 = 144 and y 108 + 40 = 148. Variant 2 has a rubber housing. The label is dark because
  // it stands on the open background between housing and bracket.
  floodlight: ({ label, variant }) =>
    groundShadow(200, 360, 110) +
    stroke('M82 170V296C82 322 96 330 116 330H284C304 330 318 322 318 296V170', '#3a4048', 13) +
    path(
      'M56 72H344C354 72 360 78 360 88V238C360 248 354 254 344 254H56C46 254 40 248 40 238V88C40 78 46 72 56 72Z',
      variant === 2 ? RUBBER : BODY,
    ) +
    box(60, 90, 280, 146, '#fdfbe8', 6) +
    repeat(24, i => box(82 + (i % 8) * 31, 108 + Math.floor(i / 8) * 40, 18, 26, '#ffd43b', 4)) +
    path('M60 90H190L120 236H60Z', '#fff', 'opacity=".4"') +
    label(200, 298, 120, 24, INK) +
    disc(82, 176, 12, GREY) +
    disc(318, 176, 12, GREY),

  // The beam is painted first, so the head and the lens cover its narrow end. Everything,
  // including the beam, is in one turned group and keeps its direction relative to the lamp.
  flashlight: ({ label }) =>
    turn(
      -24,
      200,
      200,
      path('M314 140L366 112V288L314 260Z', '#fff3b0', 'opacity=".75"') +
        path('M196 160L262 130H304C312 130 316 136 316 142V258C316 264 312 270 304 270H262L196 240Z', BODY) +
        oval(312, 200, 13, 64, '#fffbe0') +
        box(24, 160, 178, 80, RUBBER, 14) +
        repeat(6, i => box(42 + i * 16, 164, 6, 72, '#59616b', 3)) +
        box(146, 150, 34, 14, TRIM, 5) +
        label(248, 200, 70, 20) +
        box(14, 172, 14, 56, GREY, 5),
    ),

  // Three of the four charge bars are green, since only the indexes below 3 count as lit. The size
  // stays left of them: its area ends at x 197 and the bars begin at 228.
  battery: ({ label, measure }) =>
    groundShadow(200, 330, 140) +
    path('M96 96H304L318 132H82Z', RUBBER) +
    box(120, 78, 160, 26, INK, 5) +
    repeat(4, i => box(138 + i * 34, 84, 18, 14, '#c9963c', 2)) +
    path(
      'M66 130H334C346 130 352 138 352 148V300C352 314 344 322 330 322H70C56 322 48 314 48 300V148C48 138 54 130 66 130Z',
      BODY,
    ) +
    path('M48 240H352V300C352 314 344 322 330 322H70C56 322 48 314 48 300Z', RUBBER) +
    label(200, 174, 190, 38) +
    measure(132, 281, 130, 34, '#ffffff') +
    repeat(4, i => box(228 + i * 25, 268, 17, 24, i < 3 ? '#3ddc84' : '#59616b', 4)),

  // The two beams cross behind the housing, which hides the crossing because it is painted later.
  // It also covers the upper ends of the tripod legs.
  laserLevel: ({ label }) =>
    path('M20 196L380 196L380 200L20 200Z', '#ff4d4d') +
    path('M198 8H202V392H198Z', '#ff4d4d') +
    stroke('M148 300L104 372M252 300L296 372M200 300V380', '#3a4048', 12) +
    path(
      'M130 104C130 84 144 74 164 74H236C256 74 270 84 270 104V288C270 300 262 308 250 308H150C138 308 130 300 130 288Z',
      BODY,
    ) +
    path('M130 104C130 84 144 74 164 74H176V308H150C138 308 130 300 130 288Z', RUBBER) +
    box(182, 118, 74, 110, INK, 10) +
    disc(219, 174, 25, GLASS) +
    disc(219, 174, 9, '#ff4d4d') +
    disc(219, 174, 3.5, '#fff') +
    label(222, 262, 76, 20),

  // The line is only 3 wide, so the round caps shorten the gaps of 6 to 3 and the beam remains
  // dashed. It begins at x 334, just right of the sensor box that ends at 330.
  thermometer: ({ label }) =>
    path(
      'M92 84H256C296 84 312 104 312 132V168H228L210 204L196 336C194 350 186 358 172 358H122C106 358 98 348 100 332L114 204C86 190 74 166 74 134C74 104 80 84 92 84Z',
      BODY,
    ) +
    path('M116 204L100 332C98 348 106 358 122 358H140L158 204Z', RUBBER) +
    path('M228 168C244 196 226 216 206 220L211 190Z', TRIM) +
    box(302, 98, 28, 60, INK, 6) +
    disc(318, 118, 7, '#ff4d4d') +
    disc(318, 140, 8, GLASS) +
    stroke('M334 118H394', '#ff4d4d', 3, 'stroke-dasharray="8 6"') +
    label(208, 126, 142, 32) +
    box(70, 102, 26, 54, '#c9d6bf', 4),
} satisfies Record<string, Drawing>

/** Consumables, such as discs, drill bits and screws. */
const consumables = {
  // The offset grey disc behind suggests a second one in the stack. All other parts share the
  // centre (184, 184), with the label above the hub and the size below it. The hole is a white
  // disc, not a real opening.
  cuttingDisc: ({ label, measure }) =>
    disc(236, 222, 136, '#59616b') +
    disc(184, 184, 150, '#2b3037') +
    ring(184, 184, 143, '#4b525c', 5) +
    ring(184, 184, 122, '#3b4149', 18) +
    disc(184, 184, 96, BODY) +
    ring(184, 184, 90, 'rgba(255,255,255,.5)', 2.5) +
    label(184, 134, 116, 30) +
    measure(184, 254, 120, 21) +
    disc(184, 184, 33, STEEL) +
    disc(184, 184, 19, '#fff'),

  // The variant picks 24, 36 or 48 teeth, so it must be 0, 1 or 2: any other value gives undefined
  // and a blade without points. The four slots lie 104 to 122 from the centre, outside the
  // coloured disc of 92.
  sawBlade: ({ label, measure, variant }) =>
    blade(200, 200, 168, [24, 36, 48][variant]!) +
    disc(200, 200, 92, BODY) +
    label(200, 152, 112, 28) +
    repeat(4, i => turn(i * 90 + 45, 200, 200, stroke('M200 78C206 84 206 90 200 96', INK, 3.5))) +
    disc(200, 200, 24, STEEL) +
    disc(200, 200, 14, '#fff') +
    measure(200, 255, 120, 20),

  drillBits: ({ label }) =>
    repeat(8, i => {
      // The bits are 38 apart, with their middles at x 66 to 332, which keeps them within the case
      // that spans 34 to 366.
      const x = 66 + i * 38
      // The top moves down by 9 per bit while the shaft gets shorter by 9. All shafts therefore
      // end at y 296, hidden behind the case that begins at 232.
      const top = 70 + i * 9
      // The width shrinks from 17 for the first bit to 7.2 for the eighth. More than 12 bits would
      // make it negative, which is invalid for a rectangle.
      const width = 17 - i * 1.4
      // The tip overlaps the shaft by 1 unit so that no seam shows. The eight slanted lines
      // suggest the spiral, and where they reach below y 232 on the shorter bits, the case covers
      // them.
      return (
        box(x - width / 2, top + 12, width, 214 - i * 9, i % 2 ? BAR : '#c9963c', 2) +
        path(`M${x - width / 2} ${top + 13}L${x} ${top}L${x + width / 2} ${top + 13}Z`, GREY) +
        repeat(8, twist =>
          stroke(`M${x - width / 2} ${top + 32 + twist * 14}L${x + width / 2} ${top + 22 + twist * 14}`, '#59616b', 3),
        )
      )
    }) +
    path('M34 232H366V318C366 330 358 338 346 338H54C42 338 34 330 34 318Z', BODY) +
    box(34, 232, 332, 18, SHADE) +
    label(200, 294, 210, 42),

  // The grains look random but come from remainders, so the same picture results each time. Grain
  // 5 has x 86 + 265 % 220 = 131 and y 84 + 485 % 232 = 105. The remainders keep all grains on the
  // sheet. The label plate uses the same turn as the front sheet to stay parallel to it.
  sandpaper: ({ label, measure }) =>
    turn(-8, 200, 200, path('M86 66H324V318H86Z', '#7d4b26')) +
    turn(
      4,
      200,
      200,
      path('M76 74H314V326H76Z', '#a9693a') +
        repeat(70, i => disc(86 + ((i * 53) % 220), 84 + ((i * 97) % 232), 1.6, i % 2 ? '#7d4b26' : '#d09a68')),
    ) +
    path('M270 340C292 300 316 296 326 268L322 330Z', BODY) +
    turn(4, 200, 200, box(106, 166, 178, 84, BODY, 8) + label(195, 192, 144, 28) + measure(195, 227, 120, 24)),

  // The tilt comes from a remainder and is repeatable, between -52 and 51 degrees: screw 3 gets
  // -52 + 141 % 104 = -15. Shank, head and pivot share the middle x of 78 + 25i, so a screw tilts
  // in place. Every third head is brass-coloured, and the tub covers the lower ends.
  screws: ({ label }) =>
    groundShadow(200, 350, 150) +
    repeat(11, i =>
      turn(
        -52 + ((i * 47) % 104),
        78 + i * 25,
        150,
        box(74 + i * 25, 116, 8, 76, BAR, 2) +
          repeat(6, thread => stroke(`M${73 + i * 25} ${136 + thread * 9}L${83 + i * 25} ${132 + thread * 9}`, '#59616b', 2.5)) +
          path(hexagon(78 + i * 25, 112, 13), i % 3 ? STEEL : '#c9963c'),
      ),
    ) +
    path('M44 186H356L342 328C341 338 334 344 324 344H76C66 344 59 338 58 328Z', BODY) +
    path('M36 176H364V200H36Z', SHADE) +
    label(200, 256, 210, 46) +
    box(110, 298, 180, 9, 'rgba(255,255,255,.6)', 4),

  // The rods fan out from -16 to 16 degrees around (200, 380), a point below the packet. At its
  // upper edge the outer rods are about 61 from the middle, within the half width of 78, so they
  // seem to come out of the opening.
  electrodes: ({ label, measure }) =>
    repeat(9, i => turn(-16 + i * 4, 200, 380, box(196, 40, 8, 170, '#8f8577', 3) + box(197.5, 26, 5, 16, '#c9963c'))) +
    path('M122 168H278V352C278 360 272 364 266 364H134C128 364 122 360 122 352Z', BODY) +
    path('M122 168H278V192H122Z', SHADE) +
    label(200, 244, 128, 36) +
    measure(200, 301, 120, 26),

  // The label is turned by a quarter around its own centre, so its width of 150 runs along the
  // tube and fits the coloured band from y 146 to 322.
  adhesive: ({ label }) =>
    groundShadow(200, 368, 60) +
    path('M192 22H208L214 92H186Z', TRIM) +
    box(170, 90, 60, 22, INK, 4) +
    path('M144 112H256V346C256 358 232 364 200 364S144 358 144 346Z', PALE) +
    path('M144 146H256V322H144Z', BODY) +
    turn(-90, 200, 234, label(200, 234, 150, 42)) +
    shine('M156 122V350', 7, 0.6),

  // The even-odd rule cuts the inner outline out of the can, so the background shows through the
  // handle. Label and size lie on a white plate and use dark and red text instead of the default
  // colour. The cap reaches 2 units behind the neck.
  oil: ({ label, measure }) =>
    groundShadow(200, 362, 100) +
    box(214, 28, 60, 34, TRIM, 6) +
    path(
      'M206 60H282V96C300 112 306 126 306 148V336C306 350 298 358 284 358H116C102 358 94 350 94 336V176C94 128 130 96 206 92ZM130 176C128 200 130 216 134 226C142 232 150 226 152 216L164 150C168 130 134 142 130 176Z',
      BODY,
      'fill-rule="evenodd"',
    ) +
    box(114, 238, 172, 98, '#fff', 8) +
    label(200, 268, 144, 34, INK) +
    measure(200, 309, 120, 24, '#d8222a') +
    shine('M290 132V228', 8),
} satisfies Record<string, Drawing>

/**
 * Spreading keeps the exact keys of the groups, which the index needs for DrawingKind. A key used
 * in two groups would silently take the later drawing, so names must be unique across all four.
 */
export const workshop = { ...garage, ...safety, ...supplies, ...consumables }
