interface Action {
  acao: { descricao: string }
  /** What comes after it. */
  acoesFilhas: Action[]
}

interface Option {
  assunto: string
  tipo?: string
  acoes?: Action[]
  informativo?: string
  acoesEspecificas?: string[]
  idCategoriaOracle?: number
  /** Asks the next question. */
  cabecalho?: string
  filhos?: Option[]
}

const then = (descricao: string, ...acoesFilhas: Action[]): Action => ({ acao: { descricao }, acoesFilhas })

const phone = then('confirmar telefone')
const address = then('confirmar endereco', phone)
const describe = then('descrever ticket opcional', phone)
const chargeback = 'exibir opcoes vale compras/estorno de pagamento'

/** What a customer may need help with: each action that the app knows is there. */
const options: Option[] = [
  { assunto: 'Cancelar o pedido', tipo: 'Cancelamento', acoes: [then('descrever ticket obrigatorio')] },
  {
    assunto: 'Trocar ou devolver',
    cabecalho: 'O que aconteceu?',
    filhos: [
      {
        assunto: 'Produto com defeito',
        cabecalho: 'Como estava a embalagem?',
        filhos: [
          'A embalagem chegou em bom estado',
          'A embalagem chegou avariada',
          'A embalagem estava danificada e afetou o produto',
        ].map(assunto => ({
          assunto,
          tipo: 'Troca/Devolução',
          acoes: [then('selecionar produtos', then(chargeback, describe), then('substituir por novo produto', address))],
        })),
      },
      { assunto: 'Não gostei do produto', tipo: 'Troca/Devolução', acoes: [then('selecionar produtos', then(chargeback))] },
      {
        assunto: 'Produto incompleto',
        tipo: 'Troca/Devolução',
        acoes: [then('selecionar produtos', describe, then('anexar imagem/video opcional'))],
      },
      {
        assunto: 'Veio outro produto',
        tipo: 'Troca/Devolução',
        acoes: [then('descrever ticket opcional'), then('anexar imagem/video opcional')],
      },
    ],
  },
  {
    assunto: 'Entrega',
    cabecalho: 'Sobre a entrega',
    filhos: [
      { assunto: 'Onde está meu pedido?', acoes: [then('selecionar entrega', then('enviar link da transportadora'))] },
      { assunto: 'O endereço está errado', tipo: 'Entrega', acoes: [address] },
      { assunto: 'O entregador não me encontrou', tipo: 'Entrega', acoes: [phone] },
    ],
  },
  {
    assunto: 'Nota Fiscal',
    tipo: 'Nota Fiscal',
    acoes: [then('selecionar entrega', then('download nf'), then('download xml'), describe)],
  },
  { assunto: 'Somente a nota em PDF', tipo: 'Nota Fiscal', acoes: [then('download nf')] },
  { assunto: 'Enviar comprovante', tipo: 'Pagamento', acoes: [then('enviar comprovante obrigatorio', phone)] },
  { assunto: 'Assistência técnica', tipo: 'Assistência', acoes: [then('selecionar produtos assistencia', address)] },
  {
    assunto: 'Prazo de reembolso',
    tipo: 'Pagamento',
    informativo:
      '<p>O valor volta em até <b>duas faturas</b>. Veja as <a href="https://www.torvale.sandbox/reembolso">regras</a>.</p><script>alert(1)</script>',
    acoesEspecificas: ['painel de inconsistencia'],
    acoes: [describe],
  },
  { assunto: 'Horário de atendimento', tipo: 'Dúvida', informativo: 'Atendemos das 8h às 18h.', acoes: [describe] },
]

interface Placed {
  id: number
  parent: number | null
  json: object
}

const nodes: Placed[] = []

function place(list: Option[], cabecalho: string, parent: Placed | null, above: string | null) {
  for (const { filhos = [], cabecalho: next = '', ...option } of list) {
    const id = 300 + nodes.length
    const none = {
      acoes: null,
      tipo: null,
      informativo: null,
      acoesEspecificas: [],
      prefixo: null,
      assuntoTicket: option.assunto,
    }
    const json = { ...none, id, cabecalho, descricaoAssuntoPai: above, idProdutoOracle: 256, idCategoriaOracle: 284, ...option }
    const node = { id, parent: parent?.id ?? null, json }
    nodes.push(node)
    place(filhos, next, node, option.assunto)
  }
}
place(options, 'Como podemos ajudar?', null, null)

/** The questions below one, or the first ones. */
export const getQuestionsBelow = (parent: number | null) => nodes.filter(node => node.parent === parent).map(({ json }) => json)
