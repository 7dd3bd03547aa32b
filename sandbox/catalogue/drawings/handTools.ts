/*
 * Draws hand tools as SVG markup, put together as text from the shapes in `./pen`. A drawing takes
 * what it needs from its argument, such as `label` or `variant`, and returns its shapes joined in
 * painting order: what comes later covers what came before. Long tools are drawn straight and then
 * turned about (200, 200) as a whole, so their coordinates are those before the turn. `spanner`
 * and `screwdriver` are drawn around (0, 0) instead, so that single tools and sets can place them
 * at different sizes.
 */
import {
  BAR,
  BODY,
  box,
  type Drawing,
  disc,
  GREY,
  hexagon,
  INK,
  oval,
  PALE,
  path,
  place,
  RUBBER,
  repeat,
  ring,
  SHADE,
  STEEL,
  shine,
  stroke,
  TRIM,
  turn,
  WOOD,
} from './pen'

/**
 * The ring is an arc of radius 34 between (-14, 78) and (14, 78). Its centre is near y = 109,
 * which is why the hexagon sits at 110. The hole is white paint, not a gap, so it would show on a
 * background of another colour.
 */
const spanner =
  path(
    'M-22 -150C-40 -140 -46 -112 -32 -94L-14 -78V78A34 34 0 1 0 14 78V-78L32 -94C46 -112 40 -140 22 -150V-118L0 -106L-22 -118Z',
    STEEL,
  ) +
  path(hexagon(0, 110, 18), '#fff') +
  stroke('M-5 -64V60', '#fff', 3, 'opacity=".7"')

/**
 * The blade is 10 wide. With `phillips` its tip narrows to 4, otherwise it flares to 16. The
 * handle is painted after the blade and hides its upper end.
 */
const screwdriver = (phillips: boolean) =>
  box(-5, -10, 10, 150, BAR) +
  (phillips ? path('M-5 138H5L2 156H-2Z', GREY) : path('M-5 136H5L8 150V156H-8V150Z', GREY)) +
  path('M-14 -140C-20 -146 20 -146 14 -140L20 -110L16 -24C16 -12 10 -6 0 -6S-16 -12 -16 -24L-20 -110Z', BODY) +
  path('M-19 -104L19 -104L17 -44H-17Z', RUBBER) +
  stroke('M-8 -98V-50M0 -98V-50M8 -98V-50', '#59616b', 2.5)

/**
 * `satisfies` checks the drawings against `Drawing` but keeps the exact keys in the type, which an
 * annotation as a `Record` would widen to any string.
 */
export const handTools = {
  // Variant 0 has a bare wooden handle, the others a coloured grip from y = 226 to 376. There the
  // label moves down to 320: turned by 90 degrees, its 78 units start at 281, just below the last
  // groove at 278.
  hammer: ({ label, variant }) =>
    turn(
      38,
      200,
      200,
      path('M186 96H214L218 352C218 364 212 370 200 370S182 364 182 352Z', variant === 0 ? WOOD : BAR) +
        (variant === 0
          ? ''
          : path('M182 226H218L222 356C222 368 212 376 200 376S178 368 178 356Z', BODY) +
            stroke('M188 250H212M188 264H212M188 278H212', 'rgba(0,0,0,.3)', 3)) +
        path('M166 62H232V112H166Z', STEEL) +
        path('M230 66H262L270 58H292V116H270L262 108H230Z', STEEL) +
        path('M168 62C134 62 108 78 92 108C116 96 140 98 168 112Z', STEEL) +
        shine('M172 70H286', 5, 0.8) +
        turn(90, 200, variant === 0 ? 250 : 320, label(200, variant === 0 ? 250 : 320, 78, 20)),
    ),

  // The coloured bands cover the two ends of the head, which reaches from 116 to 284. If its width
  // changes, the right band must move too. The label's 104 units fit into the 120 between them.
  mallet: ({ label }) =>
    turn(
      35,
      200,
      200,
      path('M187 120H213L217 362C217 370 210 376 200 376S183 370 183 362Z', WOOD) +
        box(116, 46, 168, 88, RUBBER, 12) +
        box(116, 46, 24, 88, BODY, 8) +
        box(260, 46, 24, 88, BODY, 8) +
        label(200, 90, 104, 26, '#ffffff'),
    ),

  spanner: () => turn(42, 200, 200, place(200, 190, 1.18, spanner)),

  // The spanners grow from 0.68 to 0.955 of their size and are painted first, so that the pouch
  // hides their lower parts. The five seams lie halfway between neighbours: 106 is between the
  // spanners at 82 and 129.
  spannerSet: ({ label }) =>
    repeat(6, i => place(82 + i * 47, 186 - i * 3, 0.68 + i * 0.055, spanner)) +
    path('M40 176H360L350 350C349 358 344 362 336 362H64C56 362 51 358 50 350Z', RUBBER) +
    repeat(5, i => stroke(`M${106 + i * 47} 184V352`, '#59616b', 2.5, 'stroke-dasharray="6 6"')) +
    path('M44 226H356L352 292H48Z', BODY) +
    label(200, 259, 190, 36),

  // The coloured grip repeats the lower outline of the steel handle from y = 220 on. Change both
  // paths together, or steel shows beside the grip.
  adjustableWrench: ({ label }) =>
    turn(
      40,
      200,
      200,
      path('M180 150H220L226 350C226 372 214 382 200 382S174 372 174 350Z', STEEL) +
        path('M178 220H222L226 350C226 372 214 382 200 382S174 372 174 350Z', BODY) +
        path('M148 30C128 54 126 104 150 132L180 160H222C250 144 262 118 262 96H206L200 84L202 22C180 16 160 20 148 30Z', STEEL) +
        path('M216 90V44C216 34 244 36 252 48L266 90Z', '#b9c1c8') +
        box(206, 104, 34, 20, GREY, 4) +
        stroke('M212 105V123M219 105V123M226 105V123M233 105V123', INK, 2) +
        turn(90, 200, 290, label(200, 290, 100, 22)) +
        disc(200, 366, 7, '#fff'),
    ),

  // Variant 0 has a flat tip, the others a phillips one.
  screwdriver: ({ variant }) => turn(-48, 200, 200, place(200, 190, 1.12, screwdriver(variant > 0))),

  // The tip alternates and the size goes round in threes, so the six differ from each other. The
  // rack is painted over the blades and ends at y = 280. Even the smallest tip reaches 172 + 156 ×
  // 0.78 ≈ 294 and still shows below it.
  screwdriverSet: ({ label }) =>
    repeat(6, i => place(70 + i * 52, 172, 0.9 - (i % 3) * 0.06, screwdriver(i % 2 === 0))) +
    path('M34 214H366V266C366 274 360 280 352 280H48C40 280 34 274 34 266Z', SHADE) +
    label(200, 247, 190, 30, '#ffffff'),

  // Variant 1 has long, narrow jaws, the others have short, wide ones. Both shapes end around the
  // same joint at (200, 140), so handles and rivet fit either. The jaws are painted over the
  // handles, and the rivet over both.
  pliers: ({ label, variant }) =>
    turn(
      34,
      200,
      200,
      path('M184 158C158 206 150 270 158 350C160 370 132 374 128 352C114 268 126 196 172 140Z', BODY) +
        path('M216 158C242 206 250 270 242 350C240 370 268 374 272 352C286 268 274 196 228 140Z', BODY) +
        path(
          variant === 1
            ? 'M196 20C190 60 176 96 168 130C166 154 182 172 200 172V20ZM204 20C210 60 224 96 232 130C234 154 218 172 200 172V20Z'
            : 'M198 34C172 42 160 84 160 122C160 154 178 172 200 172V34ZM202 34C228 42 240 84 240 122C240 154 222 172 200 172V34Z',
          STEEL,
        ) +
        stroke('M200 38V110', INK, 2.5) +
        stroke('M194 50H206M194 58H206M194 66H206M194 74H206M194 82H206', GREY, 2.5) +
        disc(200, 140, 17, GREY) +
        disc(200, 140, 9, STEEL) +
        shine('M150 230C146 270 146 310 148 344', 5) +
        turn(84, 262, 280, label(262, 280, 80, 15)),
    ),

  // `repeat` writes path data here, two points for each of the 32 teeth. A tooth is 8 wide and
  // 1.74 higher than the one before, which follows the blade's lower edge: it rises 56 over 256,
  // or 1.75 for every 8. `toFixed` keeps long fractions out of the path. In the handle, `evenodd`
  // makes the inner outline a real hole.
  handSaw: ({ label }) =>
    turn(
      -24,
      200,
      200,
      path('M126 166L396 190V212L140 268Z', STEEL) +
        path(
          `M140 268${repeat(32, i => `L${144 + i * 8} ${(270.5 - i * 1.74).toFixed(1)}L${148 + i * 8} ${(264.5 - i * 1.74).toFixed(1)}`)}L396 208L140 260Z`,
          '#b4bcc4',
        ) +
        label(252, 208, 110, 24, '#7d8791') +
        path(
          'M4 190C0 160 26 140 56 146L140 158C152 162 156 172 154 184L148 262C146 280 130 288 112 282L52 268C26 262 8 232 4 190ZM44 186C40 204 50 232 68 238L100 246C110 248 114 240 114 232L116 198C116 188 112 184 104 182L64 174C52 172 46 176 44 186Z',
          BODY,
          'fill-rule="evenodd"',
        ) +
        disc(134, 186, 6, PALE) +
        disc(130, 254, 6, PALE) +
        shine('M24 166C40 154 90 158 130 166'),
    ),

  // The sockets grow from a radius of 9 to about 13. They are 31 apart, so even the two largest
  // don't touch. The lid ends at y = 196 and the tray starts at 200; the two hinges, from 194 to
  // 206, are painted last to bridge that gap.
  socketSet: ({ label }) =>
    path('M44 60H356C366 60 372 66 372 76V196H28V76C28 66 34 60 44 60Z', BODY) +
    path('M42 74H358V190H42Z', SHADE) +
    label(200, 130, 220, 48, '#ffffff') +
    path('M28 200H372V332C372 342 366 348 356 348H44C34 348 28 342 28 332Z', RUBBER) +
    repeat(10, i => disc(62 + i * 31, 228, 9 + i * 0.45, STEEL) + path(hexagon(62 + i * 31, 228, 5 + i * 0.3), INK)) +
    repeat(7, i => box(50 + i * 24, 252, 16, 34, BAR, 4) + box(54 + i * 24, 256, 8, 4, GREY, 2)) +
    box(52, 308, 190, 14, BAR, 6) +
    disc(58, 315, 17, STEEL) +
    disc(58, 315, 7, INK) +
    box(170, 302, 76, 26, BODY, 9) +
    repeat(6, i => box(262 + i * 16, 256, 9, 68, i % 2 ? BAR : TRIM, 3)) +
    box(60, 194, 40, 12, GREY, 3) +
    box(300, 194, 40, 12, GREY, 3),

  // The seven ridges end at x = 77, which leaves the grip free for the label from 88 to 152.
  ratchet: ({ label }) =>
    turn(
      -42,
      200,
      200,
      box(96, 188, 180, 24, BAR, 6) +
        path(
          'M18 184C18 174 24 170 32 170H148C156 170 160 176 160 184V216C160 224 156 230 148 230H32C24 230 18 226 18 216Z',
          BODY,
        ) +
        repeat(7, i => box(32 + i * 7, 174, 3, 52, 'rgba(0,0,0,.28)')) +
        label(120, 200, 64, 20) +
        disc(312, 200, 48, STEEL) +
        disc(312, 200, 32, '#aab3bb') +
        box(298, 186, 28, 28, INK, 3) +
        box(303, 191, 18, 18, STEEL, 2) +
        path('M262 190L284 182V218L262 210Z', INK),
    ),

  // The tape comes first, so that the case covers its start. Its marks are 9 apart, and every
  // fifth is longer. `measure` is a function here, like `label`: it writes the product's measure
  // at the given place.
  tapeMeasure: ({ label, measure }) =>
    path('M288 306H392V330H288Z', '#ffd43b') +
    repeat(10, i => box(298 + i * 9, 306, 2, i % 5 ? 8 : 15, INK)) +
    box(386, 300, 9, 42, STEEL, 2) +
    path('M52 130C52 86 82 60 124 60H212C270 60 308 102 308 164V318C308 330 300 338 288 338H80C62 338 52 328 52 312Z', BODY) +
    path('M52 260C120 250 168 300 176 338H80C62 338 52 328 52 312Z', RUBBER) +
    path('M220 60C274 66 308 106 308 164V212C280 196 230 130 220 60Z', RUBBER) +
    disc(174, 190, 84, SHADE) +
    disc(174, 190, 74, '#f4f6f8') +
    label(174, 180, 118, 34, INK) +
    measure(174, 220, 100, 22, INK) +
    box(140, 48, 60, 18, TRIM, 6) +
    shine('M74 130C76 100 98 82 126 80'),

  // In the middle vial the bubble reaches from 186 to 214, with 3 units left to the lines at 183
  // and 217, so it reads as level. The right vial is drawn upright like the left one, and glass
  // and bubble are turned together by 45 degrees.
  level: ({ label }) =>
    turn(
      -18,
      200,
      200,
      box(14, 158, 372, 84, BODY, 8) +
        box(14, 168, 372, 4, 'rgba(255,255,255,.4)') +
        box(14, 228, 372, 4, 'rgba(0,0,0,.25)') +
        box(14, 158, 18, 84, RUBBER, 6) +
        box(368, 158, 18, 84, RUBBER, 6) +
        box(156, 170, 88, 42, INK, 8) +
        box(164, 180, 72, 22, '#c8f04a', 11) +
        oval(200, 190, 14, 7, '#f4ffd0') +
        stroke('M183 180V202M217 180V202', INK, 2.5) +
        disc(76, 200, 27, INK) +
        box(68, 180, 16, 40, '#c8f04a', 8) +
        oval(76, 200, 5, 9, '#f4ffd0') +
        disc(324, 200, 27, INK) +
        turn(45, 324, 200, box(316, 180, 16, 40, '#c8f04a', 8) + oval(324, 200, 5, 9, '#f4ffd0')) +
        label(128, 200, 46, 18) +
        label(272, 200, 46, 18),
    ),

  // The marks run along the whole beam, and the slide is painted over those up to x = 250, so the
  // scale seems to pass behind it. The reading is a fixed text and doesn't depend on the product's
  // measure.
  caliper: ({ label, write }) =>
    turn(
      -28,
      200,
      200,
      box(40, 168, 350, 34, STEEL, 2) +
        repeat(32, i => box(112 + i * 8, 170, 1.5, i % 5 ? 8 : 14, INK)) +
        path('M40 168H84V202L64 312L40 300Z', STEEL) +
        path('M54 170L48 112L66 170Z', STEEL) +
        path('M104 202H148V302L124 314Z', STEEL) +
        path('M122 168L142 112V168Z', STEEL) +
        path('M104 146H238C246 146 250 150 250 158V218C250 226 246 232 238 232H104Z', BODY) +
        box(118, 158, 92, 38, '#c5d1bd', 4) +
        write('25.40', 164, 177, 82, 28, INK) +
        label(166, 214, 84, 16) +
        disc(230, 178, 7, '#d8222a') +
        disc(230, 204, 7, PALE) +
        disc(258, 214, 12, GREY),
    ),

  // The shadow is filled with `url(#floor)`, so the SVG around this drawing must define that id.
  // The small marks sit on the inner edges of the two steel jaws, which leave 48 units open
  // between x = 176 and 224.
  vise: ({ label }) =>
    oval(200, 352, 140, 10, 'url(#floor)') +
    path('M112 300H288L312 344H88Z', SHADE) +
    path('M136 252H264V304H136Z', BODY) +
    box(40, 216, 190, 18, BAR, 4) +
    path('M98 136H164V196L186 206V258H90C76 258 68 246 68 228C68 206 98 200 98 176Z', BODY) +
    path('M236 136H302V176C302 200 334 206 334 232C334 248 324 258 310 258H214V206L236 196Z', BODY) +
    box(156, 126, 20, 42, STEEL, 2) +
    box(224, 126, 20, 42, STEEL, 2) +
    repeat(6, i => box(172, 130 + i * 6, 4, 3, INK) + box(224, 130 + i * 6, 4, 3, INK)) +
    box(30, 166, 12, 116, BAR, 5) +
    disc(36, 166, 10, GREY) +
    disc(36, 282, 10, GREY) +
    disc(42, 225, 15, GREY) +
    label(270, 228, 84, 22) +
    disc(118, 326, 9, INK) +
    disc(282, 326, 9, INK),

  // The thread's ridges are 2 units wider than the bar on either side. The coloured block is
  // painted over them, so the screw seems to run through it. The label is turned to fit the
  // upright part of the frame, whose middle is x = 284.
  clamp: ({ label }) =>
    turn(
      -12,
      200,
      200,
      path(
        'M92 44H258C290 44 306 62 306 92V268C306 298 290 316 258 316H196V272H250C258 272 262 268 262 258V102C262 92 258 88 250 88H92Z',
        BODY,
      ) +
        box(88, 82, 44, 20, STEEL, 4) +
        box(102, 196, 16, 156, BAR, 3) +
        repeat(16, i => box(100, 204 + i * 9, 20, 3, GREY)) +
        box(78, 268, 120, 52, BODY, 8) +
        box(84, 178, 52, 20, STEEL, 5) +
        box(52, 352, 116, 11, BAR, 5) +
        disc(52, 357, 9, GREY) +
        disc(168, 357, 9, GREY) +
        turn(90, 284, 180, label(284, 180, 120, 24)),
    ),

  // The rubber grip repeats the left outline of the body, so both paths must change together. The
  // slider lies within its slot, which reaches from x = 190 to 298.
  utilityKnife: ({ label }) =>
    turn(
      -36,
      200,
      200,
      path('M292 178H376L352 218H292Z', STEEL) +
        stroke('M316 179L304 216M340 179L328 216', GREY, 2) +
        path(
          'M34 184C34 168 46 160 62 160H296C304 160 308 166 308 174V222C308 230 304 236 296 236H90C52 238 34 216 34 184Z',
          BODY,
        ) +
        path('M34 184C34 168 46 160 62 160H124C112 180 120 220 142 236H90C52 238 34 216 34 184Z', RUBBER) +
        box(190, 170, 108, 13, INK, 6) +
        box(212, 162, 38, 24, TRIM, 6) +
        stroke('M222 166V182M231 166V182M240 166V182', INK, 2.5) +
        label(214, 212, 120, 22),
    ),

  // The keys fan out about (190, 300), from -38 to 53 degrees. From one to the next they get 14
  // units shorter, and thinner, from 14 down to 5.6. The holder is painted last because it has to
  // hide the place where they cross.
  hexKeys: ({ label }) =>
    repeat(8, i =>
      turn(
        -38 + i * 13,
        190,
        300,
        stroke(
          `M190 290V${84 + i * 14}C190 ${72 + i * 14} 196 ${68 + i * 14} 206 ${68 + i * 14}H232`,
          i % 2 ? '#7d8791' : '#a5aeb6',
          14 - i * 1.2,
        ),
      ),
    ) +
    box(104, 254, 176, 86, BODY, 18) +
    disc(122, 297, 7, PALE) +
    disc(262, 297, 7, PALE) +
    label(192, 297, 112, 34),

  // Variant 1 has a square blade, the others a pointed one. The shaft runs on under the handle,
  // the socket and the blade, so no gap shows at the joints. `evenodd` leaves the opening in the
  // handle unpainted.
  shovel: ({ variant }) =>
    turn(
      34,
      200,
      200,
      box(190, 60, 20, 200, WOOD, 6) +
        path(
          'M152 22H248C258 22 260 34 254 42L216 78H184L146 42C140 34 142 22 152 22ZM172 38L192 58H208L228 38Z',
          RUBBER,
          'fill-rule="evenodd"',
        ) +
        path('M186 208H214L216 256H184Z', SHADE) +
        path(
          variant === 1
            ? 'M140 250H260V356C260 366 254 370 246 370H154C146 370 140 366 140 356Z'
            : 'M140 250H260V310C260 350 226 372 200 388C174 372 140 350 140 310Z',
          BODY,
        ) +
        stroke('M200 260V340', 'rgba(0,0,0,.25)', 5) +
        shine('M154 262V316'),
    ),

  // The ferrule comes after the neck and the wooden handle, because it covers the spot where they
  // meet. The label is painted over the blade's centre line.
  trowel: ({ label }) =>
    turn(
      40,
      200,
      200,
      path('M200 20C246 60 268 120 268 186C240 202 160 202 132 186C132 120 154 60 200 20Z', STEEL) +
        stroke('M200 40V180', '#fff', 3, 'opacity=".8"') +
        stroke('M200 176C200 222 190 220 200 256', GREY, 13) +
        path('M182 246H218L226 356C226 374 216 382 200 382S174 374 174 356Z', WOOD) +
        box(180, 244, 40, 18, BODY, 4) +
        label(200, 146, 90, 20, '#7d8791'),
    ),

  // The steel edge uses the same outer curve as the coloured head, in the opposite direction. If
  // one is changed without the other, they no longer line up.
  axe: ({ label }) =>
    turn(
      32,
      200,
      200,
      path('M188 60H216C222 160 206 240 222 360C224 374 184 378 184 362C176 250 190 170 188 60Z', WOOD) +
        path('M180 58H226V128H180C148 136 118 158 96 182C76 130 76 66 100 18C124 42 150 54 180 58Z', BODY) +
        path('M100 18C76 66 76 130 96 182L114 166C98 126 98 74 116 34Z', STEEL) +
        label(160, 96, 66, 20),
    ),

  // The rubber ends repeat the lower outlines of the two levers and are painted over them. A lever
  // and its rubber must keep the same end points, such as (172, 338) and (144, 336) on the left
  // one.
  riveter: ({ label }) =>
    turn(
      -20,
      200,
      200,
      path('M128 88H232V140H128Z', STEEL) +
        path('M100 102H130V126H100L88 118V110Z', GREY) +
        box(40, 111, 52, 6, BAR, 2) +
        path('M214 92H252C264 92 268 104 266 116L294 330C296 348 270 352 264 334L214 150Z', BODY) +
        path('M150 132H196L184 200L172 338C170 356 144 354 144 336L150 200Z', BODY) +
        path('M152 210H182L172 338C170 356 144 354 144 336Z', RUBBER) +
        path('M242 210L278 206L294 330C296 348 270 352 264 334Z', RUBBER) +
        disc(222, 116, 12, GREY) +
        label(172, 114, 70, 20, '#59616b') +
        ring(172, 150, 9, GREY, 4),
    ),
} satisfies Record<string, Drawing>
