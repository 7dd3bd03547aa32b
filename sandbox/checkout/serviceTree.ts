interface Action {
  acao: { descricao: string }
  /** What the customer does after this action. */
  acoesFilhas: Action[]
}

/** An answer that the customer can choose. It leads to the next question (`filhos`) or to `acoes`. */
interface Option {
  assunto: string
  tipo?: string
  acoes?: Action[]
  informativo?: string
  acoesEspecificas?: string[]
  idCategoriaOracle?: number
  /** The next question, above its answers `filhos`. */
  cabecalho?: string
  filhos?: Option[]
}

const action = (descricao: string, ...acoesFilhas: Action[]): Action => ({ acao: { descricao }, acoesFilhas })

const confirmPhone = action('confirmar telefone')
const confirmAddress = action('confirmar endereco', confirmPhone)
const describeProblem = action('descrever ticket opcional', confirmPhone)
const chargeback = 'exibir opcoes vale compras/estorno de pagamento'

/** All questions and answers. Each action that the app knows occurs at least once. */
const options: Option[] = [
  { assunto: 'Cancelar o pedido', tipo: 'Cancelamento', acoes: [action('descrever ticket obrigatorio')] },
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
          acoes: [
            action(
              'selecionar produtos',
              action(chargeback, describeProblem),
              action('substituir por novo produto', confirmAddress),
            ),
          ],
        })),
      },
      { assunto: 'Não gostei do produto', tipo: 'Troca/Devolução', acoes: [action('selecionar produtos', action(chargeback))] },
      {
        assunto: 'Produto incompleto',
        tipo: 'Troca/Devolução',
        acoes: [action('selecionar produtos', describeProblem, action('anexar imagem/video opcional'))],
      },
      {
        assunto: 'Veio outro produto',
        tipo: 'Troca/Devolução',
        acoes: [action('descrever ticket opcional'), action('anexar imagem/video opcional')],
      },
    ],
  },
  {
    assunto: 'Entrega',
    cabecalho: 'Sobre a entrega',
    filhos: [
      { assunto: 'Onde está meu pedido?', acoes: [action('selecionar entrega', action('enviar link da transportadora'))] },
      { assunto: 'O endereço está errado', tipo: 'Entrega', acoes: [confirmAddress] },
      { assunto: 'O entregador não me encontrou', tipo: 'Entrega', acoes: [confirmPhone] },
    ],
  },
  {
    assunto: 'Nota Fiscal',
    tipo: 'Nota Fiscal',
    acoes: [action('selecionar entrega', action('download nf'), action('download xml'), describeProblem)],
  },
  { assunto: 'Somente a nota em PDF', tipo: 'Nota Fiscal', acoes: [action('download nf')] },
  { assunto: 'Enviar comprovante', tipo: 'Pagamento', acoes: [action('enviar comprovante obrigatorio', confirmPhone)] },
  { assunto: 'Assistência técnica', tipo: 'Assistência', acoes: [action('selecionar produtos assistencia', confirmAddress)] },
  {
    assunto: 'Prazo de reembolso',
    tipo: 'Pagamento',
    informativo:
      '<p>O valor volta em até <b>duas faturas</b>. Veja as <a href="https://www.torvale.sandbox/reembolso">regras</a>.</p><script>alert(1)</script>',
    acoesEspecificas: ['painel de inconsistencia'],
    acoes: [describeProblem],
  },
  { assunto: 'Horário de atendimento', tipo: 'Dúvida', informativo: 'Atendemos das 8h às 18h.', acoes: [describeProblem] },
]

/** An option as the service sends it, with the id of the option above it. */
interface OptionNode {
  id: number
  parent: number | null
  json: object
}

const nodes: OptionNode[] = []

/** Adds the answers to a question, and then everything below them. */
function addNodes(answers: Option[], question: string, parent: number | null, parentSubject: string | null) {
  for (const { filhos = [], cabecalho: nextQuestion = '', ...option } of answers) {
    const id = 300 + nodes.length
    const json = {
      acoes: null,
      tipo: null,
      informativo: null,
      acoesEspecificas: [],
      prefixo: null,
      assuntoTicket: option.assunto,
      id,
      cabecalho: question,
      descricaoAssuntoPai: parentSubject,
      idProdutoOracle: 256,
      idCategoriaOracle: 284,
      ...option,
    }
    nodes.push({ id, parent, json })
    addNodes(filhos, nextQuestion, id, option.assunto)
  }
}
addNodes(options, 'Como podemos ajudar?', null, null)

/** Returns the answers that follow the option with this id, or the first ones if it is null. */
export const getQuestionsBelow = (parent: number | null) => nodes.filter(node => node.parent === parent).map(({ json }) => json)
