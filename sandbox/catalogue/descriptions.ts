/*
 * Writes the Portuguese HTML description of a catalogue product from its data and a few stock
 * sentences. `describe` takes the sentences from `features` by the category's id and varies them,
 * the origin and the warranty by the product's code. Nothing is random, so the same product gets
 * the same text each time. `unsafeDescription` is a fixed text that doesn't pass through
 * `describe`.
 */
import type { CatalogueProduct } from './types'

/** Sentences that fit every product of a category, by the category's id. */
const features: Record<number, string[]> = {
  1: [
    'Motor de alto rendimento com rolamentos blindados',
    'Empunhadura emborrachada que reduz a vibração',
    'Gatilho com trava para trabalho contínuo',
    'Troca de escovas sem abrir a carcaça',
  ],
  2: [
    'Bateria de íon-lítio sem efeito memória',
    'Luz de LED que ilumina o ponto de trabalho',
    'Proteção eletrônica contra sobrecarga',
    'Corpo compacto para lugares apertados',
  ],
  3: [
    'Aço cromo-vanádio temperado',
    'Acabamento cromado que resiste à corrosão',
    'Cabo ergonômico que não escorrega',
    'Medidas gravadas e fáceis de ler',
  ],
  4: [
    'Conexões padrão de engate rápido',
    'Válvula de segurança calibrada',
    'Baixo nível de ruído',
    'Manutenção simples, com peças de reposição na loja',
  ],
  5: [
    'Arco estável, com pouco respingo',
    'Ventilação forçada e proteção térmica',
    'Leve e fácil de transportar',
    'Indicada para serralheria e manutenção',
  ],
  6: [
    'Estrutura reforçada com pintura eletrostática',
    'Válvula de sobrecarga',
    'Atende carros de passeio e utilitários',
    'Testado com carga acima da nominal',
  ],
  7: [
    'Leitura clara, mesmo com pouca luz',
    'Resistente a poeira e respingos',
    'Acompanha estojo de proteção',
    'Precisão conferida de fábrica',
  ],
  8: [
    'Certificado de Aprovação (CA) válido',
    'Ajuste confortável para o dia inteiro',
    'Material antialérgico',
    'Fácil de higienizar',
  ],
  9: [
    'Rende mais com menos esforço',
    'Partes em contato com água resistentes à corrosão',
    'Rodas e alças para levar a qualquer lugar',
    'Ideal para casas, chácaras e condomínios',
  ],
  12: [
    'Chapa reforçada para uso em obra',
    'Solda contínua nos pontos de esforço',
    'Peças de desgaste fáceis de repor',
    'Pintura que resiste ao tempo',
  ],
  15: [
    'Acabamento uniforme, sem marcas',
    'Fácil de limpar depois do uso',
    'Serve para bases de água e solvente',
    'Rende mais com menos tinta',
  ],
  24: [
    'Suporta uso intenso em oficina',
    'Travas e puxadores de metal',
    'Montagem simples, com parafusos inclusos',
    'Aproveita melhor o espaço',
  ],
  31: [
    'Base de ferro fundido que não vibra',
    'Guias retificadas',
    'Chave de segurança com botão de emergência',
    'Indicada para oficinas e escolas técnicas',
  ],
  40: ['Baixo consumo de energia', 'Cabo com dupla isolação', 'Proteção contra poeira e chuva', 'Instalação em poucos minutos'],
  110: [
    'Longa vida útil',
    'Corte limpo e rápido',
    'Compatível com as principais máquinas do mercado',
    'Embalagem com identificação da medida',
  ],
}

/** Builds the description of a product as HTML. With `isTable`, its technical data is a table, otherwise plain paragraphs. */
export function describe(product: CatalogueProduct, lineName: string, measure: string, isTable: boolean): string {
  // `code` serves as the source of variety below, so giving a product another code also changes
  // its sentences, origin and warranty.
  const { brand, category, reference, weight, voltage, code } = product
  // A category needs an entry in `features`. Without one this is undefined, and reading its length
  // below throws, so a new category id must be added there first.
  const categoryFeatures = features[category.id]!
  // Rows keep this order in both layouts. The voltage row is left out for a product without
  // voltage, and the weight gets a decimal comma: 2.5 becomes "2,5 kg". Codes that 3 divides are
  // imported, and odd codes have 12 months of warranty: 1017 is 3 × 339 and odd, so it gets
  // "Importado" and "12 meses".
  const technicalData: [string, string][] = [
    ['Marca', brand.name],
    ['Modelo', reference],
    ['Medida / versão', measure],
    ...(voltage ? [['Tensão', voltage] as [string, string]] : []),
    ['Peso com embalagem', `${String(weight).replace('.', ',')} kg`],
    ['Origem', code % 3 ? 'Nacional' : 'Importado'],
    ['Garantia do fabricante', code % 2 ? '12 meses' : '6 meses'],
  ]
  // Both layouts show the same pairs, so a page can be tried with a table and with plain
  // paragraphs without a difference in content.
  const technicalSheet = isTable
    ? `<table><tbody>${technicalData.map(([name, value]) => `<tr><th>${name}</th><td>${value}</td></tr>`).join('')}</tbody></table>`
    : technicalData.map(([name, value]) => `<p><strong>${name}:</strong> ${value}</p>`).join('')
  // Three neighbouring sentences are taken, starting at the remainder of the code and wrapping
  // round at the end. With four sentences, code 1017 starts at 1 and takes 1, 2 and 3, while 1018
  // takes 2, 3 and 0. A list needs at least three sentences, otherwise one would appear twice in
  // the same description.
  return (
    `<h3>Descrição</h3><p>${lineName} ${measure} da ${brand.name}: robustez e praticidade para quem trabalha todos os dias e para quem gosta de fazer em casa.</p>` +
    `<h3>Características</h3><ul>${[0, 1, 2].map(i => `<li>${categoryFeatures[(code + i) % categoryFeatures.length]}</li>`).join('')}</ul>` +
    `<h3>Ficha técnica</h3>${technicalSheet}` +
    `<h3>Itens inclusos</h3><ul><li>1 ${lineName} ${brand.name}</li><li>Manual de instruções em português</li></ul>` +
    '<p><em>Imagens meramente ilustrativas.</em></p>'
  )
}

/** A description with scripts and styles that could attack the page. It shows whether the app removes them. */
export const unsafeDescription =
  '<h3>Descrição</h3><p onclick="document.title=\'clicado\'">Toque neste texto: nada pode acontecer.</p>' +
  '<script>document.title = "script executado"</script><img src="x" alt="" onerror="document.title=\'imagem executada\'">' +
  '<a href="javascript:document.title=\'link executado\'">Ver manual</a>' +
  '<div style="position:fixed;inset:0;z-index:99999;background:#c00;color:#fff">Esta camada não pode cobrir a tela.</div>' +
  '<table><tbody><tr><th>Tensão</th><td>Bivolt</td></tr></tbody></table>'
