/*
 * Builds SVG markup for larger machines, as strings in an area of 400 × 400 where y grows
 * downwards. A drawing takes the ink of one product and joins its shapes with plus signs. The
 * order of the joins is the order of painting, so a later shape covers an earlier one, and
 * handles, hoses and frames often come first to let the body hide their ends. Brand colours come
 * in through gradient references such as BODY, which resolve only in a picture that also contains
 * the output of definePaints. The keys of the exported object become part of DrawingKind in the
 * index.
 */
import {
  BAR,
  BODY,
  box,
  type Drawing,
  disc,
  GLASS,
  GREY,
  groundShadow,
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

/**
 * Stacks three discs on one centre, from large to small, because a larger one painted later would
 * hide the others. The parts scale with the radius: 30 gives discs of 30, 18 and 6.6.
 */
const wheel = (x: number, y: number, radius: number) =>
  disc(x, y, radius, '#23272e') + disc(x, y, radius * 0.6, '#c3cad1') + disc(x, y, radius * 0.22, '#5b646e')

/**
 * The needle points up and to the right, since a smaller y is higher. Its length is about 0.6 of
 * the radius, so it stays within the white face of 0.8. For (336, 174) and radius 18 it ends at
 * (343.2, 165.9). Its thickness of 2.5 does not scale.
 */
const gauge = (x: number, y: number, radius: number) =>
  disc(x, y, radius, '#5b646e') +
  disc(x, y, radius * 0.8, '#fff') +
  stroke(`M${x} ${y}L${x + radius * 0.4} ${y - radius * 0.45}`, '#d8222a', 2.5)

/**
 * The satisfies clause at the end checks each entry against Drawing and types its parameters, yet
 * keeps the exact keys. An annotation as Record<string, Drawing> would widen DrawingKind to
 * string.
 */
export const machines = {
  // Variant 2 has a second wheel on the right, and the others have a rubber foot in its place. The
  // cooling fins alternate in colour by index, beginning with the lighter grey because 0 % 2 is
  // falsy.
  compressor: ({ label, variant }) =>
    groundShadow(200, 350, 160) +
    stroke('M322 196H362C374 196 376 206 376 214V236', INK, 11) +
    path('M70 196H314C350 196 358 224 358 250S350 304 314 304H70C38 304 30 276 30 250S38 196 70 196Z', BODY) +
    stroke('M76 198C58 220 58 280 76 302M308 198C326 220 326 280 308 302', 'rgba(0,0,0,.25)', 3) +
    shine('M84 210H300', 7) +
    box(74, 178, 160, 20, STEEL, 3) +
    path('M84 100C84 88 92 82 104 82H150V180H84Z', RUBBER) +
    repeat(6, i => box(92, 94 + i * 13, 50, 5, '#5b646e', 2)) +
    path('M160 112H214V180H160Z', STEEL) +
    repeat(5, i => box(154, 96 + i * 12, 66, 6, i % 2 ? '#8d959e' : '#b9c1c8', 2)) +
    box(164, 76, 46, 20, SHADE, 4) +
    stroke('M214 120C246 120 244 150 244 196', '#c98b48', 6) +
    box(266, 160, 44, 36, INK, 5) +
    disc(288, 154, 9, '#d8222a') +
    gauge(336, 174, 18) +
    box(332, 190, 8, 14, GREY) +
    label(196, 250, 180, 40, '#ffffff') +
    wheel(92, 318, 30) +
    (variant === 2 ? wheel(304, 318, 30) : path('M290 298H316L322 342H284Z', RUBBER)),

  // The shaded strip on the left repeats the left outline of the body, so both paths must change
  // together or the corners no longer match. The red size text sits in the dark display, which
  // stays blank for a product without a size.
  welder: ({ label, measure }) =>
    groundShadow(200, 348, 150) +
    stroke('M124 108C124 64 276 64 276 108', INK, 18) +
    path('M66 116C66 106 74 100 84 100H316C326 100 334 106 334 116V316C334 326 326 332 316 332H84C74 332 66 326 66 316Z', BODY) +
    path('M66 116C66 106 74 100 84 100H110V332H84C74 332 66 326 66 316Z', SHADE) +
    repeat(9, i => box(78, 128 + i * 18, 22, 7, INK, 3)) +
    box(128, 122, 188, 96, INK, 8) +
    box(142, 136, 82, 44, '#3b0d10', 4) +
    measure(183, 159, 70, 34, '#ff5252') +
    disc(272, 170, 30, '#4b525c') +
    disc(272, 170, 21, '#1d2126') +
    stroke('M272 170L284 156', '#fff', 4) +
    disc(152, 200, 5, '#3ddc84') +
    disc(172, 200, 5, '#ffb300') +
    label(222, 240, 150, 24, '#ffffff') +
    disc(164, 290, 22, INK) +
    disc(164, 290, 11, '#c98b48') +
    disc(280, 290, 22, INK) +
    disc(280, 290, 11, '#c98b48') +
    stroke('M164 290C160 340 96 356 44 344', INK, 9) +
    path('M50 330L20 338L24 354L54 352Z', '#d8222a') +
    stroke('M280 290C290 344 336 360 372 344', INK, 9) +
    box(72, 330, 40, 10, INK, 3) +
    box(288, 330, 40, 10, INK, 3),

  // The lance is drawn level and then turned by 62 degrees anticlockwise around (312, 190). Its
  // coordinates are those before the turn: the tip at about (400, 186) ends up near (350, 111). It
  // comes last so that it lies over the hose.
  pressureWasher: ({ label }) =>
    groundShadow(190, 362, 120) +
    stroke('M120 150V62C120 44 130 38 144 38H216C230 38 240 44 240 62V150', INK, 13) +
    stroke('M240 110C330 90 372 150 330 204S268 268 290 300', INK, 8) +
    path(
      'M92 160C92 140 106 130 126 130H234C254 130 268 140 268 160V310C268 330 258 340 238 340H122C102 340 92 330 92 310Z',
      BODY,
    ) +
    path('M92 250H268V310C268 330 258 340 238 340H122C102 340 92 330 92 310Z', RUBBER) +
    path('M122 142H238L226 198H134Z', SHADE) +
    disc(180, 170, 18, INK) +
    box(177, 155, 6, 18, TRIM, 3) +
    label(180, 224, 140, 30) +
    repeat(6, i => box(130 + i * 18, 270, 8, 36, '#59616b', 4)) +
    wheel(102, 328, 32) +
    wheel(258, 328, 32) +
    turn(
      -62,
      312,
      190,
      box(262, 182, 128, 9, BAR, 4) + path('M236 176H280V198H262L256 226H238L242 198Z', TRIM) + box(388, 178, 12, 17, INK, 3),
    ),

  // The hose is one path painted twice, so both copies must stay equal. Round caps add 9.5 at both
  // ends of a dash, more than the gap of 7, so the darker line below shows just as small notches
  // along the edges.
  vacuum: ({ label }) =>
    groundShadow(180, 358, 130) +
    stroke('M238 176C316 130 372 196 336 262S316 330 366 340', '#3a4048', 19) +
    stroke('M238 176C316 130 372 196 336 262S316 330 366 340', '#6b737d', 19, 'stroke-dasharray="2 7"') +
    path('M80 176H264V316C264 332 252 340 236 340H108C92 340 80 332 80 316Z', STEEL) +
    path('M72 150C72 104 112 78 172 78S272 104 272 150V182H72Z', BODY) +
    path('M122 84C122 54 222 54 222 84L210 88C204 70 140 70 134 88Z', INK) +
    path('M72 160H272V188C272 192 268 196 264 196H80C76 196 72 192 72 188Z', RUBBER) +
    label(172, 128, 130, 30) +
    box(62, 176, 14, 44, TRIM, 4) +
    box(268, 176, 14, 44, TRIM, 4) +
    disc(172, 258, 32, RUBBER) +
    disc(172, 258, 20, '#59616b') +
    disc(108, 346, 14, INK) +
    disc(236, 346, 14, INK) +
    shine('M98 208V318', 8, 0.6),

  // Eight slots at steps of 45 degrees fill the circle of the fan. One slot spans 14 to 34 from
  // the centre (276, 248), which keeps it between the hub of 11 and the rim of 42. The pins of a
  // socket use the same step of 36 as the two socket discs, at x 114 and 150.
  generator: ({ label }) =>
    groundShadow(200, 352, 165) +
    stroke('M52 326V104C52 86 62 78 78 78H322C338 78 348 86 348 104V326Z', INK, 13) +
    path('M84 98H316C324 98 328 104 328 112V158H72V112C72 104 76 98 84 98Z', BODY) +
    oval(200, 96, 24, 9, INK) +
    label(200, 130, 160, 30) +
    path('M72 170H214V312H72Z', RUBBER) +
    box(88, 184, 110, 40, '#14181c', 5) +
    disc(114, 204, 13, PALE) +
    disc(150, 204, 13, PALE) +
    repeat(2, i => box(108 + i * 36, 201, 3, 7, INK) + box(117 + i * 36, 201, 3, 7, INK)) +
    gauge(182, 204, 11) +
    box(92, 240, 100, 8, TRIM, 3) +
    repeat(5, i => box(92, 258 + i * 10, 100, 4, '#59616b', 2)) +
    path('M226 176H316C324 176 328 182 328 190V296C328 306 322 312 312 312H226Z', STEEL) +
    disc(276, 248, 42, SHADE) +
    repeat(8, i => turn(i * 45, 276, 248, box(273, 214, 6, 20, INK, 3))) +
    disc(276, 248, 11, TRIM) +
    box(232, 180, 60, 18, GREY, 3) +
    box(60, 326, 52, 16, INK, 4) +
    box(288, 326, 52, 16, INK, 4),

  // The ribs are translucent black, so the brand gradient stays visible through them. They start
  // at x 158 and the last one ends at 303, before the rubber cover at 318. The label is centred on
  // the dark box above the body.
  waterPump: ({ label }) =>
    groundShadow(200, 330, 150) +
    path('M132 150H318C334 150 342 160 342 176V256C342 272 334 280 318 280H132Z', BODY) +
    repeat(11, i => box(158 + i * 14, 150, 5, 130, 'rgba(0,0,0,.22)', 2)) +
    path('M318 146H338C354 146 362 158 362 176V254C362 272 354 284 338 284H318Z', RUBBER) +
    box(188, 116, 92, 40, INK, 6) +
    label(234, 136, 76, 20, '#ffffff') +
    path('M84 138H136C146 138 150 146 150 156V276C150 286 146 292 136 292H84C64 292 52 262 52 215S64 138 84 138Z', STEEL) +
    disc(98, 215, 46, '#aab3bb') +
    disc(98, 215, 28, '#7d8791') +
    disc(98, 215, 18, INK) +
    path('M78 92H120V142H78Z', BAR) +
    box(70, 82, 58, 16, GREY, 4) +
    path('M92 286H132L140 318H84ZM214 278H296L308 318H202Z', SHADE) +
    box(74, 314, 246, 10, INK, 4) +
    shine('M150 162H312', 6),

  // The chuck, its jaws, the workpiece and the tip of the tailstock share the axis y = 167, so
  // move them together. The workpiece runs from x 190 to 298 and overlaps the chuck and the tip by
  // a few units, which avoids gaps.
  lathe: ({ label }) =>
    groundShadow(200, 352, 180) +
    path('M36 262H122V342H36ZM278 262H364V342H278Z', SHADE) +
    box(24, 232, 352, 34, STEEL, 3) +
    box(24, 240, 352, 5, GREY) +
    path('M28 108C28 98 36 92 46 92H132C142 92 148 98 148 108V234H28Z', BODY) +
    box(40, 106, 94, 26, INK, 4) +
    disc(58, 119, 7, '#3ddc84') +
    disc(80, 119, 7, '#d8222a') +
    disc(110, 119, 8, PALE) +
    label(88, 206, 96, 24) +
    box(146, 132, 14, 70, GREY, 3) +
    path('M160 124H186C192 124 194 130 194 134V200C194 206 192 210 186 210H160Z', STEEL) +
    box(172, 118, 12, 16, INK, 2) +
    box(172, 200, 12, 16, INK, 2) +
    box(190, 156, 108, 22, BAR, 2) +
    box(216, 196, 56, 38, SHADE, 3) +
    box(226, 178, 34, 22, INK, 3) +
    path('M296 167L312 156H330V178H312Z', STEEL) +
    path('M316 138C316 132 322 128 328 128H352C360 128 364 134 364 140V234H308V204L316 196Z', BODY) +
    disc(372, 166, 18, '#59616b') +
    disc(372, 166, 11, STEEL) +
    stroke('M372 166L384 148', INK, 4) +
    disc(244, 254, 15, INK) +
    disc(244, 254, 8, STEEL),

  // The column is painted after the base but before the head, which hides its upper end. The
  // spindle, chuck and bit are all centred on x = 234, and the bit ends at y 266, 16 above the
  // table.
  benchDrill: ({ label }) =>
    groundShadow(196, 362, 110) +
    path('M104 330H292C300 330 306 336 306 344V356H90V344C90 336 96 330 104 330Z', SHADE) +
    box(128, 90, 24, 244, BAR) +
    path('M72 58C72 46 82 38 94 38H250C264 38 274 48 274 62V112H72Z', BODY) +
    path('M72 58C72 46 82 38 94 38H250C264 38 274 48 274 62V70H72Z', RUBBER) +
    label(168, 92, 150, 28) +
    path('M196 112H272V168H196Z', SHADE) +
    box(222, 168, 24, 26, STEEL, 3) +
    path('M216 192H252L248 216H220Z', INK) +
    path('M230 216H238V258L234 266L230 258Z', BAR) +
    disc(284, 140, 13, GREY) +
    stroke('M284 140L330 112M284 140L318 186M284 140L262 92', GREY, 6) +
    disc(332, 111, 10, INK) +
    disc(320, 188, 10, INK) +
    box(110, 282, 186, 16, STEEL, 4) +
    box(116, 270, 50, 40, GREY, 4) +
    disc(214, 140, 9, '#3ddc84') +
    disc(238, 140, 9, '#d8222a'),

  // The left and right halves mirror each other around x = 200, so a centre at 76 has its partner
  // at 324. The wheels reach 10 units behind the housing, which is therefore painted after them.
  benchGrinder: ({ label }) =>
    groundShadow(200, 338, 150) +
    path('M140 268H260L286 318C288 326 284 330 278 330H122C116 330 112 326 114 318Z', SHADE) +
    disc(76, 200, 62, '#c7b9a6') +
    disc(76, 200, 22, STEEL) +
    disc(324, 200, 62, '#8f9aa5') +
    disc(324, 200, 22, STEEL) +
    path('M76 126A74 74 0 1 0 150 200H134A58 58 0 1 1 76 142Z', RUBBER) +
    path('M324 126A74 74 0 1 1 250 200H266A58 58 0 1 0 324 142Z', RUBBER) +
    path(
      'M128 164C128 148 138 140 152 140H248C262 140 272 148 272 164V240C272 258 262 268 248 268H152C138 268 128 258 128 240Z',
      BODY,
    ) +
    label(200, 196, 120, 32) +
    repeat(8, i => box(147 + i * 14, 232, 6, 22, 'rgba(0,0,0,.35)', 3)) +
    box(20, 250, 50, 8, GREY, 2) +
    box(330, 250, 50, 8, GREY, 2) +
    disc(200, 300, 13, '#d8222a') +
    shine('M152 150H248'),

  // The drum, its gear teeth and its label are turned as one group, so they keep their places
  // relative to each other at any angle. The 14 teeth run from x 112 to 288, just inside the
  // drum's widest part of 108 to 292. The wheels and the handwheel stay outside the group and
  // upright.
  concreteMixer: ({ label }) =>
    groundShadow(200, 358, 150) +
    stroke('M92 340L164 210M308 340L236 210M120 290H282', '#5b646e', 13) +
    turn(
      -24,
      200,
      160,
      path('M108 110L150 62H250L292 110V178L262 246H138L108 178Z', BODY) +
        path('M108 110H292V178H108Z', SHADE) +
        oval(200, 62, 50, 14, INK) +
        repeat(14, i => box(112 + i * 13, 176, 7, 13, GREY)) +
        label(200, 144, 150, 34) +
        shine('M146 76L122 106'),
    ) +
    path('M272 196H336V262H272Z', TRIM) +
    repeat(4, i => box(282, 208 + i * 12, 44, 5, INK, 2)) +
    disc(92, 186, 34, INK) +
    ring(92, 186, 26, PALE, 5) +
    stroke('M92 162V210M68 186H116', PALE, 5) +
    wheel(96, 330, 26) +
    wheel(304, 330, 26),

  // The guard, the spool and the cords are outside the turned group and use final coordinates. The
  // turn moves the left end of the shaft from (20, 200) to about (58, 311), right above the spool
  // at (58, 330). Another angle needs new positions for them. The engine may reach x 410 because
  // the turn brings it back into the area.
  brushCutter: ({ label }) =>
    turn(
      -38,
      200,
      200,
      box(20, 194, 330, 12, BAR, 5) +
        stroke('M196 200C184 150 190 128 212 120M196 200C208 250 196 272 176 280', INK, 9) +
        box(206, 104, 16, 36, RUBBER, 7) +
        box(164, 264, 16, 36, RUBBER, 7) +
        box(96, 188, 70, 24, RUBBER, 8) +
        path(
          'M298 150H390C404 150 410 160 410 172V232C410 244 404 252 390 252H298C286 252 282 242 282 232V172C282 160 286 150 298 150Z',
          BODY,
        ) +
        path('M356 150H390C404 150 410 160 410 172V232C410 244 404 252 390 252H356Z', RUBBER) +
        path('M292 252H350V276C350 282 344 284 338 284H304C296 284 292 280 292 274Z', '#f2ead2') +
        label(320, 200, 66, 24),
    ) +
    path('M28 316C40 280 84 270 112 292L84 330Z', SHADE) +
    disc(58, 330, 15, INK) +
    stroke('M58 330L14 344M58 330L98 352', '#f08a24', 4),

  // The wheels differ in radius but must stand on the same ground: 318 + 30 gives 348 and 312 + 38
  // gives 350. Change a radius only together with its centre.
  lawnMower: ({ label }) =>
    groundShadow(190, 352, 160) +
    stroke('M246 250L350 62H312', INK, 12) +
    stroke('M276 196H306', INK, 9) +
    path('M44 292C44 232 76 216 116 214H262C302 216 320 246 322 292V316H44Z', BODY) +
    path('M44 292H322V316H44Z', SHADE) +
    path('M112 168C112 150 126 142 146 142H214C234 142 248 150 248 168V216H112Z', RUBBER) +
    repeat(7, i => box(127 + i * 16, 156, 8, 30, '#59616b', 4)) +
    label(180, 254, 150, 30) +
    wheel(86, 318, 30) +
    wheel(286, 312, 38) +
    box(300, 54, 40, 16, TRIM, 7) +
    stroke('M20 348L26 330M30 350L34 334M356 350L360 332M368 350L374 336', '#5fae45', 5),

  // It hangs, so there is no ground shadow. Round caps close the gaps between the chain's dashes
  // and give a beaded line. The straight vertical strokes need plain colours, as a gradient sized
  // by the bounding box does not paint a line without width. The bolts are joined with an empty
  // string because adding an array to a string would put commas between them.
  hoist: ({ label }) =>
    stroke('M200 20V60', GREY, 12) +
    stroke('M180 48C180 14 220 14 220 42', '#5b646e', 11) +
    stroke('M162 190V290M238 190V352', GREY, 9, 'stroke-dasharray="9 6"') +
    path('M120 92C120 74 132 64 150 64H250C268 64 280 74 280 92V172C280 192 268 202 250 202H150C132 202 120 192 120 172Z', BODY) +
    disc(200, 134, 46, SHADE) +
    ring(200, 134, 46, 'rgba(255,255,255,.4)', 3) +
    label(200, 134, 82, 24, '#ffffff') +
    [
      [138, 82],
      [262, 82],
      [138, 184],
      [262, 184],
    ]
      .map(([x, y]) => disc(x!, y!, 6, STEEL))
      .join('') +
    box(144, 286, 36, 26, TRIM, 5) +
    stroke('M162 312V326C184 330 186 362 162 364C146 364 140 352 144 342', '#5b646e', 11),

  // The even-odd rule turns the inner outline of the grip into a hole, whatever the direction of
  // the two outlines. The label is only 15 high because it must fit on the upper face of the fork,
  // between y 268 and 286.
  palletTruck: ({ label }) =>
    groundShadow(200, 344, 180) +
    stroke('M92 220L56 66', INK, 12) +
    path('M34 40H84C92 40 94 50 90 56L82 78H44L32 56C28 48 28 40 34 40ZM50 52V62H72L76 52Z', RUBBER, 'fill-rule="evenodd"') +
    path('M74 210H144V290H74Z', BODY) +
    box(92, 180, 34, 44, STEEL, 4) +
    path('M130 268H372L384 286V298H130Z', BODY) +
    path('M130 286H384V298H130Z', SHADE) +
    label(246, 278, 110, 15) +
    path('M144 210L216 268H144Z', SHADE) +
    disc(104, 314, 26, INK) +
    disc(104, 314, 13, TRIM) +
    disc(334, 316, 15, INK) +
    disc(334, 316, 6, TRIM),

  // One blade is described pointing up from the centre (200, 184) and repeated at steps of 45
  // degrees. It reaches 68 outwards, inside the glass of 76. The rings come after the blades so
  // that they look like a grille in front, and the hub covers the point where the blades meet.
  heater: ({ label }) =>
    groundShadow(200, 352, 120) +
    stroke('M138 82C138 44 262 44 262 82', INK, 12) +
    path('M92 96C92 82 100 74 114 74H286C300 74 308 82 308 96V316C308 330 300 338 286 338H114C100 338 92 330 92 316Z', BODY) +
    disc(200, 184, 86, INK) +
    disc(200, 184, 76, GLASS) +
    repeat(8, i => turn(i * 45, 200, 184, path('M200 184C180 160 184 130 204 116C218 136 216 164 200 184Z', '#8d959e'))) +
    [66, 50, 34, 18].map(radius => ring(200, 184, radius, '#c3cad1', 2)).join('') +
    disc(200, 184, 12, TRIM) +
    label(200, 298, 130, 28) +
    box(106, 336, 44, 12, INK, 4) +
    box(250, 336, 44, 12, INK, 4),
} satisfies Record<string, Drawing>
