export interface Place {
  cep: string
  logradouro: string
  bairro: string
  localidade: string
  uf: string
}

/** The postal codes whose street is known. */
const streets: [cep: string, street: string, quarter: string, city: string, state: string][] = [
  ['01310100', 'Avenida Paulista', 'Bela Vista', 'São Paulo', 'SP'],
  ['05402000', 'Rua Teodoro Sampaio', 'Pinheiros', 'São Paulo', 'SP'],
  ['13010111', 'Rua Barão de Jaguara', 'Centro', 'Campinas', 'SP'],
  ['13015904', 'Rua Doutor Quirino', 'Centro', 'Campinas', 'SP'],
  ['20040002', 'Avenida Rio Branco', 'Centro', 'Rio de Janeiro', 'RJ'],
  ['30130010', 'Avenida Afonso Pena', 'Centro', 'Belo Horizonte', 'MG'],
  ['40020000', 'Avenida Sete de Setembro', 'Centro', 'Salvador', 'BA'],
  ['50030230', 'Avenida Rio Branco', 'Recife', 'Recife', 'PE'],
  ['69010060', 'Avenida Eduardo Ribeiro', 'Centro', 'Manaus', 'AM'],
  ['80020310', 'Rua XV de Novembro', 'Centro', 'Curitiba', 'PR'],
  ['90010150', 'Rua dos Andradas', 'Centro Histórico', 'Porto Alegre', 'RS'],
]

/**
 * The cities by the first three digits of their postal codes. Each range ends where the next one begins.
 * For a code that isn't in `streets`, only the city is known.
 */
const ranges: [from: number, city: string, state: string][] = [
  [10, 'São Paulo', 'SP'],
  [110, 'Santos', 'SP'],
  [130, 'Campinas', 'SP'],
  [140, 'Ribeirão Preto', 'SP'],
  [200, 'Rio de Janeiro', 'RJ'],
  [290, 'Vitória', 'ES'],
  [300, 'Belo Horizonte', 'MG'],
  [400, 'Salvador', 'BA'],
  [490, 'Aracaju', 'SE'],
  [500, 'Recife', 'PE'],
  [570, 'Maceió', 'AL'],
  [580, 'João Pessoa', 'PB'],
  [590, 'Natal', 'RN'],
  [600, 'Fortaleza', 'CE'],
  [640, 'Teresina', 'PI'],
  [650, 'São Luís', 'MA'],
  [660, 'Belém', 'PA'],
  [690, 'Manaus', 'AM'],
  [700, 'Brasília', 'DF'],
  [740, 'Goiânia', 'GO'],
  [770, 'Palmas', 'TO'],
  [780, 'Cuiabá', 'MT'],
  [790, 'Campo Grande', 'MS'],
  [800, 'Curitiba', 'PR'],
  [880, 'Florianópolis', 'SC'],
  [900, 'Porto Alegre', 'RS'],
]

/** Returns undefined if the postal code doesn't exist: these are the codes below 01000-000 and those that end in 999. */
export function findPlace(zipCode: string): Place | undefined {
  const cep = zipCode.replace(/\D/g, '')
  const range = ranges.findLast(([from]) => Number(cep.slice(0, 3)) >= from)
  if (cep.length !== 8 || cep.endsWith('999') || !range) return
  const street = streets.find(([streetCode]) => streetCode === cep)
  const [, logradouro = '', bairro = '', localidade = range[1], uf = range[2]] = street ?? []
  return { cep, logradouro, bairro, localidade, uf }
}
