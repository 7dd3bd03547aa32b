/*
 * Describes the store's assortment as plain data: categories, their subcategories, the sectors in
 * those, and the kinds of products with their sizes. The helpers at the top build the nested
 * objects from compact entries: `line` and `electricLine` make one kind of product each, and
 * `subCategory` gathers them into named sectors. They run once, while the module loads, so the two
 * arrow functions have to stand above `assortment`, which calls them immediately. The result isn't
 * a list of products yet: it has no product codes, and the brands of a category and the sizes of a
 * line are still separate lists.
 */
import type { DrawingKind } from './drawings'

/** One kind of product, such as a hammer, that several brands sell in several sizes. */
export interface ProductLine {
  /**
   * The name without brand, size or voltage. The sizes are worded to follow it: "Alicate" has the
   * size `de Bico Reto 6"`, and "Pá" has "de Bico nº 3 com Cabo", which say little on their own.
   * So reword a name and its sizes together, and don't put into the name what differs between the
   * sizes.
   */
  name: string
  /**
   * Chooses the drawing, and can't identify a line, because lines may share a drawing: `hose`
   * serves the compressor hose and the garden hose, and `circularSaw` both the mains saw and the
   * battery saw. A new line can therefore reuse the closest existing drawing. A misspelt kind
   * fails the type check, unlike a misspelt brand, which is just a string here.
   */
  kind: DrawingKind
  /** The cash prices of the smallest and the largest size. */
  price: [number, number]
  /**
   * The sizes run from the smaller to the larger model, so that they agree with the two ends of
   * `price` and `weight`. For "Martelo Unha", 23mm goes with 24.9 and 29mm with 89.9, while this
   * data gives no price for the 25mm and 27mm between them. The texts mix inches, watts, pieces
   * and words, so nothing could sort them by measure afterwards: the order written here is the
   * only one there is. With a single size, the two ends of a range would compete for it.
   */
  sizes: string[]
  /** It runs on mains power, so each size exists for 110V and for 220V. */
  isElectric: boolean
  /** The kilograms of the smallest and the largest size. */
  weight: [number, number]
}

/**
 * The level directly above the kinds of products. A sector can hold several lines when they belong
 * together but need their own sizes and prices: "Chaves Combinadas" has the single spanner from
 * 12.9 to 59.9 and the set from 89.9 to 389. Putting both in one line would stretch one price
 * range over two different articles. A sector has no id, so its name has to tell it apart from the
 * others in its subcategory.
 */
export interface SectorPlan {
  /**
   * This is the key of the object given to `subCategory`, so it's unique within one subcategory
   * but not across levels: "Sopradores Térmicos" and "Cadeados" are each the name of a subcategory
   * and of the sector inside it. Code that searches by name has to know which of the two levels it
   * wants.
   */
  name: string
  /**
   * An array even for a single line, so that readers need no special case. It's the very array
   * written in the table, not a copy, and keeps its order. The type also accepts an empty array,
   * which would leave a sector that describes no products.
   */
  lines: ProductLine[]
}

/**
 * The top of the tree. It carries what the lower levels don't have: an id, a picture and the
 * brands. As the brands stand here and not on a line, they belong to the whole category: "Luvaris"
 * is listed for helmets and padlocks as much as for gloves. This shape has no place to tie a brand
 * to one sector, so adding a brand here concerns all lines below it.
 */
export interface CategoryPlan {
  /**
   * The ids have gaps: after 9 come 12, 15, 24, 31, 40 and 110. So an id is never a position in
   * the array; the entry at index 9 is the category with id 12. They must stay unique and stable,
   * because links contain them. Some links in `banners.ts` are written by hand, with the ids 1, 5
   * and 9, and don't follow when an id changes here.
   */
  id: number
  /**
   * Those handwritten links also contain the name, in lower case, without accents and with
   * hyphens: "Jardim e Limpeza" appears there as "jardim-e-limpeza". When one of these categories
   * gets another name, look for its old form in the banners too, because no type check connects
   * the two.
   */
  name: string
  /**
   * The drawing that stands for the whole category. In the present data it's also the kind of one
   * of the category's own lines, such as `caliper` for the measuring tools, but the type doesn't
   * demand that. No two categories share a picture at the moment, which keeps them easy to tell
   * apart where they're shown side by side.
   */
  picture: DrawingKind
  /** The brands that sell products of this category, besides the store's own brands. */
  brands: string[]
  /**
   * Subcategories have no interface of their own: `subCategory` builds them, and its inferred
   * result is checked against this type where `assortment` is declared, so a mismatch is reported
   * down there and not in the helper. One full path through the levels is "Ferramentas Manuais",
   * "Alicates e Corte", "Serrotes e Estiletes", and there the lines "Serrote Profissional" and
   * "Estilete Profissional".
   */
  subCategories: { name: string; sectors: SectorPlan[] }[]
}

/**
 * Price and weight have the same type, so the compiler can't notice when they're swapped: the
 * price comes first. Swapped, "Martelo Unha" would cost 0.4 to 0.9 and weigh 24.9 to 89.9
 * kilograms. Within each pair the lower number comes first. The `{}` at the end lets callers leave
 * the options out; without it, a call with five arguments would fail when it takes `isElectric`
 * from `undefined`.
 */
function line(
  name: string,
  kind: DrawingKind,
  price: [number, number],
  weight: [number, number],
  sizes: string,
  { isElectric = false } = {},
): ProductLine {
  // The separator is a semicolon with a space, because the sizes themselves contain commas, in
  // decimals such as "800W 2,7J com Maleta" and in lists such as `1/4", 3/8" e 1/2" 216 Peças`. It
  // has to match exactly: "8mm;10mm" would stay one size, and a "; " at the end would add an empty
  // one. The text "23mm; 25mm; 27mm; 29mm" gives four sizes.
  return { name, kind, price, weight, sizes: sizes.split('; '), isElectric }
}

/**
 * Use this for tools that are made for one mains voltage. The flag doubles the variants: the four
 * sizes of "Furadeira de Impacto" stand for eight, so the sizes shouldn't name 110V or 220V
 * themselves. The 12V and 24V of "Carregador de Bateria" are no exception, as they describe the
 * car battery. Battery, petrol and air tools use `line`, and so does "Refletor LED": its sizes say
 * "Bivolt", which means that one article takes both voltages.
 */
const electricLine = (name: string, kind: DrawingKind, price: [number, number], weight: [number, number], sizes: string) =>
  line(name, kind, price, weight, sizes, { isElectric: true })

/**
 * Lets the table name each sector by an object key instead of repeating `name` and `lines`.
 * `Object.entries` returns the keys in the order they're written, so the sectors keep the order of
 * the table. That holds for names like these, but a key that is a whole number, such as "12",
 * would move to the front. "Chaves" turns into four sectors, from "Chaves Combinadas" to "Chaves
 * Allen". A key can occur only once per call, so lines of the same sector go into the same array.
 */
const subCategory = (name: string, sectors: Record<string, ProductLine[]>) => ({
  name,
  sectors: Object.entries(sectors).map(([sector, lines]) => ({ name: sector, lines })),
})

/** All categories with their kinds of products. `products.ts` creates the products from it. */
export const assortment: CategoryPlan[] = [
  {
    id: 1,
    name: 'Ferramentas Elétricas',
    picture: 'drill',
    brands: ['Drovak', 'Brenork', 'Ferranzul', 'Quarvo', 'Jatorque'],
    subCategories: [
      subCategory('Furadeiras e Marteletes', {
        'Furadeiras de Impacto': [
          electricLine(
            'Furadeira de Impacto',
            'drill',
            [189, 549],
            [1.8, 3.1],
            '3/8" 500W; 1/2" 650W com Maleta; 1/2" 850W; 5/8" 1010W',
          ),
        ],
        Marteletes: [
          electricLine(
            'Martelete Perfurador SDS Plus',
            'rotaryHammer',
            [489, 1690],
            [3.2, 7.4],
            '620W 2J; 800W 2,7J com Maleta; 1050W 5J',
          ),
        ],
      }),
      subCategory('Esmerilhadeiras e Lixadeiras', {
        Esmerilhadeiras: [
          electricLine(
            'Esmerilhadeira Angular',
            'grinder',
            [199, 799],
            [1.9, 5.6],
            '4.1/2" 720W; 4.1/2" 850W; 5" 1200W; 7" 2200W',
          ),
        ],
        'Lixadeiras e Politrizes': [
          electricLine(
            'Lixadeira Orbital',
            'sander',
            [179, 489],
            [1.3, 2.8],
            '1/4 de Folha 200W; 1/3 de Folha 250W; Roto Orbital 5" 300W',
          ),
          electricLine('Politriz Angular', 'polisher', [399, 899], [2.6, 3.9], '7" 1200W; 7" 1400W com Boina'),
        ],
      }),
      subCategory('Serras e Tupias', {
        'Serras Circulares': [
          electricLine('Serra Circular', 'circularSaw', [349, 899], [3.6, 5.2], '7.1/4" 1200W; 7.1/4" 1500W; 9.1/4" 2000W'),
        ],
        'Serras Tico-Tico': [
          electricLine('Serra Tico-Tico', 'jigsaw', [189, 599], [1.7, 2.7], '400W; 550W com Guia; 750W Pendular'),
        ],
        'Serras de Esquadria': [
          electricLine('Serra de Esquadria', 'mitreSaw', [899, 2190], [11, 19], '10" 1800W; 12" 2000W com Laser'),
        ],
        Tupias: [electricLine('Tupia Laminadora', 'router', [299, 890], [1.6, 4.3], '1/4" 550W; 1/4" 710W; 1/2" 1600W')],
      }),
      subCategory('Sopradores Térmicos', {
        'Sopradores Térmicos': [
          electricLine('Soprador Térmico', 'heatGun', [129, 349], [0.7, 1], '1500W; 2000W 2 Velocidades; 2000W Digital'),
        ],
      }),
    ],
  },
  {
    id: 2,
    name: 'Ferramentas a Bateria',
    picture: 'cordlessDrill',
    brands: ['Drovak', 'Ferranzul', 'Tupanor', 'Voltagal'],
    subCategories: [
      subCategory('Parafusadeiras a Bateria', {
        'Parafusadeiras e Furadeiras': [
          line(
            'Parafusadeira e Furadeira a Bateria',
            'cordlessDrill',
            [229, 899],
            [0.9, 1.9],
            '12V 3/8"; 18V 3/8"; 18V 1/2" com Maleta; 20V 1/2" Brushless com 2 Baterias',
          ),
        ],
        'Chaves de Impacto a Bateria': [
          line(
            'Chave de Impacto a Bateria',
            'impactWrench',
            [549, 1590],
            [1.5, 3.2],
            '18V 1/2" 300Nm; 20V 1/2" 450Nm; 20V 3/4" 900Nm',
          ),
        ],
      }),
      subCategory('Serras e Esmerilhadeiras a Bateria', {
        'Serras a Bateria': [
          line('Serra Circular a Bateria', 'circularSaw', [599, 1190], [2.8, 3.6], '18V 6.1/2"; 20V 7.1/4" Brushless'),
          line('Serra Tico-Tico a Bateria', 'jigsaw', [429, 790], [1.8, 2.4], '18V; 20V Brushless'),
        ],
        'Esmerilhadeiras a Bateria': [
          line(
            'Esmerilhadeira a Bateria',
            'grinder',
            [489, 1090],
            [1.9, 2.5],
            '18V 4.1/2"; 20V 4.1/2" Brushless; 20V 5" com 2 Baterias',
          ),
        ],
      }),
      subCategory('Baterias e Carregadores', {
        Baterias: [line('Bateria de Íon-Lítio', 'battery', [149, 599], [0.3, 0.9], '12V 2Ah; 18V 2Ah; 18V 4Ah; 20V 5Ah')],
      }),
    ],
  },
  {
    id: 3,
    name: 'Ferramentas Manuais',
    picture: 'spannerSet',
    brands: ['Marteluz', 'Bigornal', 'Torcival', 'Trincafer', 'Rebitano'],
    subCategories: [
      subCategory('Chaves', {
        'Chaves Combinadas': [
          line('Chave Combinada', 'spanner', [12.9, 59.9], [0.06, 0.4], '8mm; 10mm; 13mm; 17mm; 19mm; 24mm'),
          line(
            'Jogo de Chaves Combinadas',
            'spannerSet',
            [89.9, 389],
            [0.9, 3.4],
            '6 a 17mm 8 Peças; 6 a 22mm 12 Peças; 6 a 32mm 22 Peças',
          ),
        ],
        'Chaves Ajustáveis': [line('Chave Ajustável', 'adjustableWrench', [34.9, 149], [0.2, 1.4], '8"; 10"; 12"; 15"')],
        'Chaves de Fenda e Phillips': [
          line('Chave Phillips', 'screwdriver', [9.9, 39.9], [0.05, 0.2], '1/8" x 3"; 1/4" x 5"; 5/16" x 8"'),
          line('Jogo de Chaves de Fenda e Phillips', 'screwdriverSet', [39.9, 159], [0.4, 1.2], '6 Peças; 8 Peças; 12 Peças'),
        ],
        'Chaves Allen': [
          line(
            'Jogo de Chaves Allen',
            'hexKeys',
            [19.9, 99.9],
            [0.2, 0.8],
            '1,5 a 6mm 7 Peças; 1,5 a 10mm 9 Peças; Longas 2 a 12mm 10 Peças',
          ),
        ],
      }),
      subCategory('Soquetes e Catracas', {
        'Jogos de Soquetes': [
          line(
            'Jogo de Soquetes com Maleta',
            'socketSet',
            [149, 990],
            [1.9, 9.5],
            '1/4" 46 Peças; 1/2" 24 Peças; 1/4" e 1/2" 94 Peças; 1/4", 3/8" e 1/2" 216 Peças',
          ),
        ],
        Catracas: [
          line('Catraca Reversível', 'ratchet', [49.9, 229], [0.2, 1.1], '1/4" 72 Dentes; 3/8" 72 Dentes; 1/2" 72 Dentes'),
        ],
      }),
      subCategory('Alicates e Corte', {
        Alicates: [
          line(
            'Alicate',
            'pliers',
            [24.9, 119],
            [0.2, 0.5],
            'Universal 8"; de Corte Diagonal 6"; de Bico Reto 6"; de Pressão 10"',
          ),
        ],
        'Serrotes e Estiletes': [
          line('Serrote Profissional', 'handSaw', [29.9, 99.9], [0.3, 0.6], '18"; 20"; 24"'),
          line('Estilete Profissional', 'utilityKnife', [9.9, 59.9], [0.05, 0.2], '9mm; 18mm; 18mm Emborrachado'),
        ],
        Rebitadores: [line('Rebitador Manual', 'riveter', [39.9, 199], [0.5, 1.8], '10"; Tipo Alavanca 17"')],
      }),
      subCategory('Martelos e Machados', {
        Martelos: [
          line('Martelo Unha', 'hammer', [24.9, 89.9], [0.4, 0.9], '23mm; 25mm; 27mm; 29mm'),
          line('Marreta de Borracha', 'mallet', [22.9, 69.9], [0.4, 1], '40mm; 60mm; 80mm'),
        ],
        Machados: [line('Machado Forjado', 'axe', [59.9, 159], [0.8, 2.4], '600g; 1,2kg; 1,8kg')],
      }),
    ],
  },
  {
    id: 4,
    name: 'Compressores e Pneumática',
    picture: 'compressor',
    brands: ['Compresul', 'Pneumazo', 'Brenork', 'Jatorque'],
    subCategories: [
      subCategory('Compressores de Ar', {
        'Compressores de Pistão': [
          electricLine(
            'Compressor de Ar',
            'compressor',
            [899, 4290],
            [18, 130],
            '8,5 Pés 25L 2HP; 10 Pés 50L 2HP; 10 Pés 100L 2HP; 20 Pés 200L 5HP',
          ),
        ],
      }),
      subCategory('Ferramentas Pneumáticas', {
        'Chaves de Impacto Pneumáticas': [
          line(
            'Chave de Impacto Pneumática',
            'impactWrench',
            [259, 1290],
            [1.4, 8.5],
            '1/2" 32kgfm; 1/2" 75kgfm; 3/4" 130kgfm; 1" 220kgfm',
          ),
        ],
        'Retíficas e Catracas': [
          line('Retífica Pneumática', 'airTool', [129, 459], [0.4, 0.9], '1/4" 25.000rpm; 1/4" Longa 22.000rpm; 6mm com Maleta'),
        ],
      }),
      subCategory('Mangueiras e Conexões', {
        'Mangueiras de Ar': [
          line('Mangueira para Compressor', 'hose', [39.9, 249], [0.8, 6.2], '1/4" 5m; 5/16" 10m; 3/8" 15m; 3/8" 30m'),
        ],
      }),
    ],
  },
  {
    id: 5,
    name: 'Solda',
    picture: 'welder',
    brands: ['Arcomel', 'Soldanor', 'Oxamar', 'Voltagal'],
    subCategories: [
      subCategory('Máquinas de Solda', {
        'Inversoras de Solda': [
          electricLine('Inversora de Solda', 'welder', [499, 1890], [3.6, 9.8], '140A; 160A; 200A; 250A TIG e Eletrodo'),
        ],
        'Máquinas MIG': [electricLine('Máquina de Solda MIG', 'welder', [1690, 4990], [13, 38], '160A; 200A; 250A')],
      }),
      subCategory('Máscaras de Solda', {
        'Máscaras Automáticas': [
          line(
            'Máscara de Solda Automática',
            'weldingMask',
            [99, 449],
            [0.4, 0.7],
            'Tonalidade 11; Tonalidade 9 a 13; Tonalidade 9 a 13 Visor Amplo',
          ),
        ],
      }),
      subCategory('Consumíveis de Solda', {
        Eletrodos: [
          line('Eletrodo para Solda', 'electrodes', [34.9, 159], [1, 5], 'E6013 2,5mm 1kg; E6013 3,25mm 1kg; E7018 2,5mm 5kg'),
        ],
      }),
    ],
  },
  {
    id: 6,
    name: 'Automotivo',
    picture: 'floorJack',
    brands: ['Rodalem', 'Torcival', 'Elevanor', 'Jatorque'],
    subCategories: [
      subCategory('Macacos e Elevação', {
        'Macacos Jacaré': [
          line('Macaco Hidráulico Jacaré', 'floorJack', [199, 1490], [8, 36], '2 t; 2 t Longo; 3 t Perfil Baixo'),
        ],
        'Macacos Garrafa': [line('Macaco Hidráulico Garrafa', 'bottleJack', [89, 699], [2.2, 22], '2 t; 4 t; 10 t; 20 t')],
      }),
      subCategory('Baterias Automotivas', {
        'Carregadores de Bateria': [
          electricLine(
            'Carregador de Bateria',
            'batteryCharger',
            [159, 899],
            [1.2, 9],
            '12V 5A; 12V 10A; 12/24V 30A com Auxiliar de Partida',
          ),
        ],
      }),
      subCategory('Manutenção Automotiva', {
        Lubrificantes: [line('Óleo Lubrificante', 'oil', [24.9, 69.9], [0.9, 1], '5W30 1L; 10W40 1L; 15W40 1L; 20W50 1L')],
        'Limpeza Automotiva': [electricLine('Aspirador Automotivo', 'vacuum', [229, 690], [4, 9], '12L 1200W; 20L 1400W')],
      }),
    ],
  },
  {
    id: 7,
    name: 'Medição e Instrumentos',
    picture: 'caliper',
    brands: ['Medirex', 'Prumeta', 'Voltagal', 'Quarvo'],
    subCategories: [
      subCategory('Trenas e Níveis', {
        Trenas: [line('Trena Emborrachada', 'tapeMeasure', [14.9, 69.9], [0.1, 0.5], '3m; 5m; 8m; 10m')],
        'Níveis de Bolha': [line('Nível de Alumínio', 'level', [29.9, 149], [0.2, 1.1], '12"; 18"; 24"; 40"')],
        'Níveis a Laser': [
          line(
            'Nível a Laser',
            'laserLevel',
            [249, 1290],
            [0.4, 1.3],
            '2 Linhas 10m; 5 Linhas Verde 20m; 12 Linhas 360° Verde 30m',
          ),
        ],
      }),
      subCategory('Instrumentos de Precisão', {
        Paquímetros: [line('Paquímetro Digital', 'caliper', [99, 459], [0.2, 0.5], '150mm; 200mm; 300mm')],
        Multímetros: [
          line(
            'Multímetro Digital',
            'multimeter',
            [49.9, 389],
            [0.2, 0.5],
            'CAT II 600V; True RMS CAT III; True RMS com Temperatura',
          ),
        ],
        Termômetros: [
          line('Termômetro Infravermelho', 'thermometer', [89, 349], [0.2, 0.4], '-50 a 380°C; -50 a 550°C; -50 a 1200°C'),
        ],
      }),
    ],
  },
  {
    id: 8,
    name: 'EPI e Segurança',
    picture: 'helmet',
    brands: ['Luvaris', 'Botinar', 'Visorama', 'Cofrenal', 'Cerrabem'],
    subCategories: [
      subCategory('Proteção das Mãos e Pés', {
        Luvas: [
          line(
            'Luva de Segurança',
            'glove',
            [7.9, 49.9],
            [0.05, 0.3],
            'Nitrílica Tam. M; Nitrílica Tam. G; Vaqueta Tam. G; Anticorte Tam. G',
          ),
        ],
        Botinas: [line('Botina de Segurança em Couro', 'boot', [79.9, 229], [1, 1.6], 'Nº 38; Nº 40; Nº 42; Nº 44')],
      }),
      subCategory('Proteção da Cabeça', {
        Capacetes: [
          line(
            'Capacete de Segurança',
            'helmet',
            [24.9, 99.9],
            [0.3, 0.5],
            'Classe B com Jugular; com Carneira e Catraca; Ventilado',
          ),
        ],
        Óculos: [line('Óculos de Proteção', 'goggles', [9.9, 79.9], [0.05, 0.2], 'Incolor; Antiembaçante; Ampla Visão')],
        'Protetores Auditivos': [line('Abafador de Ruído', 'earmuffs', [29.9, 149], [0.2, 0.4], '16dB; 21dB; 25dB Dobrável')],
      }),
      subCategory('Cadeados', {
        Cadeados: [line('Cadeado de Latão', 'padlock', [17.9, 99.9], [0.08, 0.6], '25mm; 35mm; 50mm; 60mm')],
      }),
    ],
  },
  {
    id: 9,
    name: 'Jardim e Limpeza',
    picture: 'lawnMower',
    brands: ['Jardinel', 'Podarim', 'Gramavel', 'Hidrovaz'],
    subCategories: [
      subCategory('Lavadoras e Aspiradores', {
        'Lavadoras de Alta Pressão': [
          electricLine(
            'Lavadora de Alta Pressão',
            'pressureWasher',
            [399, 2490],
            [5, 28],
            '1450 PSI 1400W; 1740 PSI 1600W; 2200 PSI 2000W',
          ),
        ],
        Aspiradores: [
          electricLine('Aspirador de Pó e Água', 'vacuum', [289, 1290], [4, 14], '12L 1250W; 20L 1400W; 50L 1600W Inox'),
        ],
      }),
      subCategory('Máquinas de Jardim', {
        'Cortadores de Grama': [
          electricLine(
            'Cortador de Grama',
            'lawnMower',
            [549, 1790],
            [11, 29],
            '1300W; 1800W com Recolhedor; 2500W Profissional',
          ),
        ],
        Roçadeiras: [line('Roçadeira a Gasolina', 'brushCutter', [690, 1890], [6, 9.5], '26cc; 43cc; 52cc')],
        Motosserras: [
          line('Motosserra a Gasolina', 'chainsaw', [649, 1990], [4.6, 7.2], '38cc Sabre 16"; 52cc Sabre 18"; 58cc Sabre 20"'),
        ],
      }),
      subCategory('Irrigação', {
        'Mangueiras de Jardim': [
          line('Mangueira de Jardim Trançada', 'hose', [39.9, 199], [1.2, 7], '1/2" 10m; 1/2" 20m; 1/2" 50m'),
        ],
      }),
    ],
  },
  {
    id: 12,
    name: 'Construção Civil',
    picture: 'concreteMixer',
    brands: ['Guarapex', 'Bigornal', 'Prumeta', 'Bombalto', 'Escadoro'],
    subCategories: [
      subCategory('Betoneiras e Carrinhos', {
        Betoneiras: [electricLine('Betoneira', 'concreteMixer', [1990, 4790], [62, 190], '150L 1/2HP; 250L 1HP; 400L 2HP')],
        'Carrinhos de Mão': [
          line(
            'Carrinho de Mão',
            'wheelbarrow',
            [179, 449],
            [10, 19],
            '50L Pneu com Câmara; 60L Reforçado; 90L Caçamba Plástica',
          ),
        ],
      }),
      subCategory('Ferramentas de Pedreiro', {
        'Colheres e Desempenadeiras': [
          line('Colher de Pedreiro', 'trowel', [14.9, 49.9], [0.2, 0.5], '7" Oval; 8" Reta; 9" Oval'),
        ],
        Pás: [
          line('Pá', 'shovel', [34.9, 99.9], [1.2, 2.2], 'de Bico nº 3 com Cabo; Quadrada nº 4 com Cabo; Ajuntadeira com Cabo'),
        ],
      }),
      subCategory('Bombas de Água', {
        'Motobombas Elétricas': [
          electricLine('Bomba de Água Periférica', 'waterPump', [189, 1290], [4.6, 19], '1/2HP; 1HP; 2HP Centrífuga'),
        ],
      }),
      subCategory('Escadas', {
        'Escadas de Alumínio': [
          line(
            'Escada de Alumínio',
            'ladder',
            [129, 790],
            [2.6, 14],
            '4 Degraus; 6 Degraus; 8 Degraus; Extensível 2 x 9 Degraus',
          ),
        ],
      }),
    ],
  },
  {
    id: 15,
    name: 'Pintura',
    picture: 'paintSprayer',
    brands: ['Pintarol', 'Corantis', 'Pneumazo'],
    subCategories: [
      subCategory('Pistolas de Pintura', {
        'Pistolas Pneumáticas': [
          line(
            'Pistola de Pintura',
            'paintSprayer',
            [69.9, 690],
            [0.6, 1.2],
            'Gravidade 1,4mm 600ml; HVLP 1,3mm 600ml; Sucção 1,8mm 1L',
          ),
        ],
      }),
      subCategory('Rolos, Pincéis e Tintas', {
        Rolos: [line('Rolo de Pintura', 'paintRoller', [11.9, 49.9], [0.1, 0.4], 'Lã 9cm; Lã 23cm; Antigota 23cm')],
        Pincéis: [line('Trincha', 'brush', [5.9, 34.9], [0.03, 0.2], '1"; 2"; 3"; 4"')],
        'Tintas e Esmaltes': [
          line('Esmalte Sintético', 'paintCan', [34.9, 189], [1, 4.6], '900ml Brilhante; 900ml Fosco; 3,6L Brilhante'),
        ],
      }),
    ],
  },
  {
    id: 24,
    name: 'Organização e Movimentação',
    picture: 'toolbox',
    brands: ['Armazenor', 'Elevanor', 'Cofrenal'],
    subCategories: [
      subCategory('Caixas e Carrinhos', {
        'Caixas de Ferramentas': [
          line('Caixa de Ferramentas', 'toolbox', [39.9, 289], [0.8, 6], '13"; 16"; 20" com Bandeja; Sanfonada 5 Gavetas'),
        ],
        'Carrinhos de Ferramentas': [
          line('Carrinho para Ferramentas', 'toolCart', [590, 2990], [22, 68], '3 Gavetas; 5 Gavetas; 7 Gavetas com Trava'),
        ],
        Estantes: [
          line('Estante de Aço', 'shelf', [149, 690], [9, 32], '5 Prateleiras 30cm; 6 Prateleiras 40cm; Reforçada 5 Prateleiras'),
        ],
      }),
      subCategory('Movimentação de Carga', {
        Talhas: [line('Talha Manual de Corrente', 'hoist', [349, 1890], [7, 42], '1 t 3m; 2 t 3m; 3 t 5m')],
        Paleteiras: [line('Paleteira Manual', 'palletTruck', [1290, 2990], [62, 88], '2 t; 2,5 t; 3 t')],
      }),
    ],
  },
  {
    id: 31,
    name: 'Máquinas e Bancada',
    picture: 'benchDrill',
    brands: ['Bigornal', 'Serralvo', 'Brenork'],
    subCategories: [
      subCategory('Máquinas Estacionárias', {
        'Furadeiras de Bancada': [
          electricLine('Furadeira de Bancada', 'benchDrill', [790, 3290], [17, 74], '1/2" 250W; 5/8" 370W; 5/8" 3/4HP'),
        ],
        Tornos: [electricLine('Torno de Bancada', 'lathe', [4990, 13900], [38, 145], '350mm 550W; 500mm 750W')],
        'Moto Esmeris': [electricLine('Moto Esmeril', 'benchGrinder', [229, 890], [6, 19], '5" 150W; 6" 360W; 8" 1/2HP')],
      }),
      subCategory('Fixação', {
        Morsas: [line('Morsa de Bancada', 'vise', [119, 690], [3, 22], 'nº 3; nº 4; nº 5; nº 6')],
        Sargentos: [line('Grampo Sargento', 'clamp', [17.9, 99.9], [0.3, 2.2], '4"; 6"; 8"; 12"')],
      }),
      subCategory('Geradores', {
        'Geradores a Gasolina': [
          line('Gerador a Gasolina', 'generator', [1590, 6490], [17, 82], '1,2kVA; 2,5kVA; 4kVA; 7kVA Partida Elétrica'),
        ],
      }),
    ],
  },
  {
    id: 40,
    name: 'Elétrica e Iluminação',
    picture: 'floodlight',
    brands: ['Lumibrax', 'Voltagal', 'Quarvo'],
    subCategories: [
      subCategory('Iluminação', {
        Refletores: [
          line('Refletor LED', 'floodlight', [29.9, 249], [0.3, 2.8], '30W Bivolt; 50W Bivolt; 100W Bivolt; 200W Bivolt'),
        ],
        Lanternas: [
          line('Lanterna LED Recarregável', 'flashlight', [39.9, 229], [0.1, 0.6], '300 Lúmens; 800 Lúmens; 2000 Lúmens'),
        ],
      }),
      subCategory('Extensões e Ventilação', {
        Extensões: [
          line(
            'Extensão Elétrica com Carretel',
            'cableReel',
            [79.9, 349],
            [1.6, 6],
            '10m 3 Tomadas; 20m 3 Tomadas; 30m 3 Tomadas',
          ),
        ],
        Ventilação: [electricLine('Circulador de Ar Industrial', 'heater', [189, 690], [3, 11], '30cm 120W; 50cm 200W')],
      }),
    ],
  },
  {
    id: 110,
    name: 'Acessórios e Consumíveis',
    picture: 'drillBits',
    brands: ['Lixandor', 'Serralvo', 'Trincafer', 'Parafuzo'],
    subCategories: [
      subCategory('Abrasivos', {
        'Discos de Corte': [
          line('Disco de Corte', 'cuttingDisc', [3.9, 24.9], [0.03, 0.3], '4.1/2" Inox; 7" Aço; 9" Aço; 12" Concreto'),
        ],
        Lixas: [line('Lixa', 'sandpaper', [1.9, 9.9], [0.02, 0.05], 'Grão 80; Grão 120; Grão 220; Grão 400')],
      }),
      subCategory('Brocas e Serras', {
        Brocas: [
          line(
            'Jogo de Brocas',
            'drillBits',
            [24.9, 249],
            [0.1, 1.4],
            'Aço Rápido 13 Peças; Concreto 8 Peças; Mistas 25 Peças; SDS Plus 10 Peças',
          ),
        ],
        'Lâminas de Serra': [
          line(
            'Disco de Serra de Vídea',
            'sawBlade',
            [34.9, 189],
            [0.2, 1.1],
            '7.1/4" 24 Dentes; 7.1/4" 36 Dentes; 10" 48 Dentes',
          ),
        ],
      }),
      subCategory('Fixação e Colagem', {
        Parafusos: [
          line(
            'Parafuso Sextavado Zincado',
            'screws',
            [12.9, 79.9],
            [0.3, 2.4],
            '1/4" x 1" 100 Peças; 5/16" x 2" 100 Peças; 3/8" x 3" 50 Peças',
          ),
        ],
        'Adesivos e Selantes': [
          line('Adesivo Selante PU', 'adhesive', [14.9, 49.9], [0.3, 0.5], '280g Cinza; 400g Branco; 400g Preto'),
        ],
      }),
    ],
  },
]
