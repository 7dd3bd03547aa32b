/*
 * Holds the wording of the affiliate terms as plain data, apart from the markup that displays it.
 * The introductory texts are separate exports because each has its own place in the layout, while
 * the numbered clauses share one structure and are rendered in a loop. The array order is the
 * reading order, and the numbers are typed into the texts, so moving an entry doesn't renumber it.
 * Defined terms and references to clause numbers tie the texts together, so a change in one place
 * may require changes in others. The only value from outside is the store's web address, which is
 * inserted once when the module loads.
 */
import { Environment } from '#/core/settings'

/**
 * One numbered section of the terms. Its number is part of the heading and isn't calculated from
 * the position in the array. The heading is also the key of the rendered section, so two clauses
 * must not have the same one.
 */
interface Clause {
  heading: string
  /** Each text is a paragraph with its number, such as "1.1.". An inner list contains the items of the paragraph before it. */
  paragraphs: (string | string[])[]
}

/**
 * The address that definition k) gives for the site, once as the address itself and once as the
 * start of the pages that belong to it. Both places use this constant, so they can't differ. The
 * path is simply appended, so a store address that ended in a slash would produce two slashes in a
 * row. The result is displayed as ordinary text within the paragraph and not as a link that can be
 * tapped.
 */
const affiliateSite = `${Environment.storeWebAddress}/afiliado`

/**
 * Introduces the two parties and the capitalised names that the other texts use for them, so a
 * renamed party has to be renamed in the recitals, the declaration and the clauses too. The
 * company's legal name, registration number and head office aren't written here: the text refers
 * to the store's site for them. The affiliate may be a person or a company, which is why recital
 * b) has a condition for each.
 */
export const preamble =
  'Por este instrumento, a empresa operadora da rede de lojas Torvale, cuja razão social, número de inscrição no CNPJ e endereço da sede constam do site da loja, doravante designada “TORVALE”, e, de outro lado, a PESSOA FÍSICA OU JURÍDICA qualificada no cadastro realizado por meio do link, doravante designada “AFILIADO”.'

/**
 * The first entry is the introductory line for items a) and b), and it is rendered as a paragraph
 * like them, so it has to stay first. Item b) describes the page around the text: a checkbox
 * linked to the text below, and a button that confirms. If the declaration moved above the
 * recitals, or the customer accepted in another way, this wording would no longer match what they
 * see. It also states the conditions for joining: at least 18 years of age for a person, legal
 * representation for a company.
 */
export const recitals = [
  'CONSIDERANDO QUE:',
  'a) a TORVALE é uma rede varejista de bens de consumo que permite a pessoas físicas e jurídicas divulgar seus produtos na Internet, de forma voluntária e de acordo com estas regras;',
  'b) o AFILIADO declara que seus dados são corretos e que está ciente das condições aqui previstas, que é maior de 18 (dezoito) anos, se pessoa física, ou representante legal, se pessoa jurídica, e que manifesta sua concordância ao marcar a caixa de seleção vinculada ao texto abaixo e pressionar o botão de confirmação.',
]

/**
 * The sentence to which the customer agrees, in the first person and in quotation marks. It is
 * separate from the recitals because it has its own style. It says that the terms bind only once
 * the registration and the profile are approved, not at the moment of acceptance. Step III of
 * clause 3.1 and the start date in clause 12.1 rest on the same approval, so the three have to
 * agree.
 */
export const declaration =
  '“Li, compreendi e manifesto expressamente minha concordância com os Termos de Uso – Afiliado Torvale, que passam a me vincular assim que meu cadastro e meu perfil forem aprovados.”'

/**
 * Leads from the declaration to the clauses and defines the collective name for the two parties as
 * well as the name of the document. The clauses use both names without explaining them again, so
 * this text has to be displayed before them.
 */
export const opening =
  'TORVALE e AFILIADO, em conjunto denominados “Partes”, celebram o presente instrumento, denominado “Termos de Uso”, que se rege pelas cláusulas seguintes.'

/**
 * Some clauses refer to others by number: 2.1 to 6.1, 7.2 to item III of 12.3, that item to clause
 * 7, and 12.4 to 12.2. Inserting or removing a clause therefore means correcting these references
 * as well as the numbers after it. Clause 6.2.1 explains the 30 days of 6.2 without repeating the
 * number. Roman numerals may start again within a clause, as in 16.1 and 16.7, because the key is
 * the whole text and not its number. The capitalised terms are defined in clause 1.
 */
export const clauses: Clause[] = [
  {
    heading: '1. DAS DEFINIÇÕES',
    paragraphs: [
      '1.1. Para os fins destes Termos de Uso, consideram-se:',
      'a) Portal do Afiliado: página acessada com login e senha, na qual o AFILIADO administra suas listas de produtos e acompanha o status dos pedidos e os seus pontos;',
      'b) Bonificação: saldo de pontos Kudora creditado pelos negócios concretizados por meio dos links do AFILIADO, definido por produto, publicado no Site e sujeito a alteração sem aviso prévio;',
      'c) Chargeback: cancelamento de uma compra paga com cartão, por contestação do titular ou da administradora, com o estorno do valor;',
      'd) Confidencialidade: dever de manter em sigilo as informações a que as Partes tiverem acesso em razão destes Termos de Uso;',
      'e) Dados Cadastrais: informações fornecidas pelo AFILIADO em seu cadastro, incluindo dados bancários válidos;',
      'f) Login: identificação com a qual o AFILIADO acessa o Portal do Afiliado;',
      'g) Parceiro AFILIADO: pessoa física ou jurídica cujo cadastro foi aprovado e que divulga as Ofertas por meio de seus links;',
      'h) Ofertas: produtos anunciados pela TORVALE que o AFILIADO pode divulgar;',
      'i) Senha: código pessoal, sigiloso e intransferível que, com o Login, dá acesso ao Portal do Afiliado;',
      'j) Spam: mensagem de divulgação enviada a quem não a solicitou nem consentiu em recebê-la;',
      `k) Site: o endereço eletrônico ${affiliateSite}, as páginas a partir de ${affiliateSite} e o aplicativo da TORVALE;`,
      'l) Cliente: quem compra por meio do link do AFILIADO.',
    ],
  },
  {
    heading: '2. DO OBJETO',
    paragraphs: [
      '2.1. O AFILIADO recebe um percentual do valor dos produtos que os Clientes comprarem por meio de seus links, por negócio efetivamente concretizado (cláusula 6.1), creditado em pontos Kudora, que podem ser convertidos em dinheiro.',
    ],
  },
  {
    heading: '3. DA ADESÃO ',
    paragraphs: [
      '3.1. A adesão ocorre em três etapas:',
      'I - preenchimento dos Dados Cadastrais;',
      'II - verificação e análise do perfil e dos dados pela TORVALE ou por terceiros a ela vinculados;',
      'III - aprovação pela TORVALE.',
      [
        '3.1.1. A TORVALE pode solicitar dados complementares para a análise.',
        '3.1.2. A aprovação é comunicada ao AFILIADO, preferencialmente por e-mail.',
      ],
    ],
  },
  {
    heading: '4. DAS OBRIGAÇÕES DO AFILIADO',
    paragraphs: [
      '4.1. São obrigações do AFILIADO:',
      'I - fornecer dados verdadeiros e mantê-los atualizados;',
      'II - manter em sigilo o Login e a Senha, respondendo pelo uso que deles for feito;',
      'III - não realizar campanhas de links patrocinados com o nome ou as marcas da TORVALE, nem utilizar sua imagem ou suas marcas sem aprovação prévia;',
      'IV - responder pelos próprios atos e pelos praticados em seu nome, podendo a TORVALE descontar da Bonificação os prejuízos que deles resultarem;',
      'V - não utilizar mídia paga em buscadores ou redes sociais (“tráfego pago”), ficando estornada a Bonificação da venda que dela se originar;',
      'VI - não utilizar o nome da TORVALE como remetente de e-mails;',
      'VII - não utilizar elementos visuais da TORVALE que não tenham sido por ela fornecidos;',
      'VIII - manter-se fiel ao segmento divulgado;',
      'IX - não tratar com os Clientes de reclamações ou dúvidas técnicas, que devem ser encaminhadas ao atendimento da TORVALE.',
      '4.2. O descumprimento de qualquer destas obrigações anula as Bonificações e pode acarretar perdas e danos, a suspensão ou o encerramento do cadastro.',
    ],
  },
  {
    heading: '5. DAS OBRIGAÇÕES DA TORVALE ',
    paragraphs: [
      '5.1. São obrigações da TORVALE:',
      'I - conceder ao AFILIADO, após a aprovação, acesso ao Portal do Afiliado com Login e Senha;',
      'II - fornecer informações e ferramentas para compartilhar produtos e acompanhar o desempenho.',
    ],
  },
  {
    heading: '6. DO PAGAMENTO  ',
    paragraphs: [
      '6.1. A Bonificação é devida pelos negócios originados da indicação do AFILIADO, assim entendida a compra feita por meio do link de um produto por ele compartilhado, com o valor creditado à TORVALE.',
      [
        '6.1.1. O percentual da Bonificação varia de acordo com a margem dos produtos comprados, é definido exclusivamente pela TORVALE e é exibido em pontos Kudora no Portal do Afiliado.',
        '6.1.2. As compras do próprio AFILIADO não geram Bonificação.',
        '6.1.3. Conforme o seu montante, o saldo pode ser convertido em dinheiro, de acordo com as regras e a calculadora publicadas no Portal do Afiliado.',
        '6.1.4. O Portal do Afiliado também apresenta o desempenho, os produtos vinculados, o status dos pedidos, os pontos liberados e as solicitações de resgate em dinheiro.',
        '6.1.5. Encerrada a conta ou a relação entre as Partes, os pontos continuam utilizáveis enquanto o programa e suas regras estiverem em vigor.',
      ],
      '6.2. Os pontos são liberados aos Clientes e ao AFILIADO em até 30 (trinta) dias após a entrega ao Cliente.',
      [
        '6.2.1. Esse é o prazo de que a TORVALE necessita para verificar a venda.',
        '6.2.2. O Chargeback ou o desfazimento da venda, como no caso de arrependimento do Cliente, anula a Bonificação.',
      ],
    ],
  },
  {
    heading: '7. DA SUSPENSÃO',
    paragraphs: [
      '7.1. A TORVALE pode suspender o AFILIADO a qualquer momento, sem aviso prévio, em caso de:',
      'I - campanha que prejudique a imagem da TORVALE;',
      'II - uso indevido dos links;',
      'III - qualquer outro descumprimento destes Termos de Uso.',
      ['7.1.1. A suspensão bloqueia o link do AFILIADO e o acesso ao Portal do Afiliado.'],
      '7.2. A suspensão não impede a rescisão imediata prevista na cláusula 12.3, III.',
      '7.3. A suspensão não gera direito a indenização.',
    ],
  },
  {
    heading: '8. DA CONFIDENCIALIDADE',
    paragraphs: [
      '8.1. O AFILIADO deve manter em sigilo as informações confidenciais da TORVALE a que tiver acesso.',
      '8.2. As informações confidenciais só podem ser utilizadas para os fins destes Termos de Uso.',
      '8.3. O AFILIADO não pode copiar, divulgar ou ceder essas informações a terceiros sem autorização por escrito.',
      '8.4. O AFILIADO responde pelo sigilo de quem, em seu nome, tiver acesso às informações.',
      '8.5. Encerrada a relação entre as Partes, as informações confidenciais devem ser devolvidas ou destruídas.',
      '8.6. Não são confidenciais as informações que:',
      'I - já eram conhecidas pelo AFILIADO antes de serem reveladas;',
      'II - são ou se tornarem públicas sem a participação do AFILIADO.',
    ],
  },
  {
    heading: '9. DOS DIREITOS DE PROPRIEDADE INTELECTUAL',
    paragraphs: [
      '9.1. Pertencem à TORVALE os layouts, sites, aplicativos, códigos, bancos de dados e conteúdos do programa.',
      '9.2. Pertence ao AFILIADO o conteúdo que ele próprio publicar.',
      ['9.2.1. O AFILIADO responde perante terceiros pelas reclamações relativas a esse conteúdo.'],
      '9.3. As marcas e os nomes de domínio pertencem à empresa operadora da TORVALE.',
      '9.4. É vedada a engenharia reversa, a cópia ou a redistribuição dos programas e conteúdos da TORVALE sem autorização por escrito.',
    ],
  },
  {
    heading: '10. DA DESVINCULAÇÃO TRABALHISTA ',
    paragraphs: [
      '10.1. Estes Termos de Uso não criam vínculo de emprego entre as Partes.',
      '10.2. Não há subordinação nem dependência econômica do AFILIADO em relação à TORVALE.',
      '10.3. O AFILIADO atua com plena autonomia e define os próprios horários.',
    ],
  },
  {
    heading: '11. DA INDISPONIBILIDADE',
    paragraphs: [
      '11.1. A TORVALE não responde pela indisponibilidade do Portal do Afiliado ou dos links em razão de:',
      'I - manutenção;',
      'II - queda do site;',
      'III - mudanças nas políticas das redes sociais;',
      'IV - interrupções do provedor de Internet;',
      'V - caso fortuito ou força maior.',
    ],
  },
  {
    heading: '12. DA VIGÊNCIA E RESCISÃO',
    paragraphs: [
      '12.1. Estes Termos de Uso vigoram por prazo indeterminado, a partir da aprovação do cadastro.',
      '12.2. Qualquer das Partes pode encerrar estes Termos de Uso a qualquer momento, sem custo e sem justificativa, mediante solicitação no Portal do Afiliado.',
      '12.3. A rescisão é imediata em caso de:',
      'I - descumprimento destes Termos de Uso;',
      'II - insolvência, recuperação judicial ou falência de uma das Partes;',
      'III - ocorrência das hipóteses de suspensão da cláusula 7.',
      '12.4. O encerramento previsto na cláusula 12.2 preserva o direito aos pontos dos negócios concretizados até então.',
      '12.5. As obrigações de Confidencialidade e de propriedade intelectual permanecem após o encerramento.',
    ],
  },
  {
    heading: '13. DA INDENIZAÇÃO',
    paragraphs: ['13.1. Na rescisão motivada, a Parte que lhe deu causa responde por perdas e danos.'],
  },
  {
    heading: '14. DA LEIS ANTICORRUPÇÃO ',
    paragraphs: [
      '14.1. As Partes cumprem as leis anticorrupção brasileiras, em especial as Leis nº 8.429/1992 e nº 12.846/2013.',
      '14.2. A suspeita de violação dessas leis deve ser comunicada imediatamente, por escrito, à outra Parte.',
    ],
  },
  {
    heading: '15. DA PROTEÇÃO DE DADOS',
    paragraphs: [
      '15.1. Os dados pessoais são tratados de acordo com a legislação brasileira, em especial as Leis nº 12.965/2014 e nº 13.709/2018.',
      '15.2. Cada Parte se compromete a:',
      [
        'a) manter políticas de proteção de dados pessoais;',
        'b) adotar medidas de segurança técnicas e administrativas;',
        'c) comunicar incidentes de segurança à Autoridade Nacional de Proteção de Dados e aos titulares;',
        'd) observar os princípios previstos em lei;',
        'e) tratar dados somente com base legal;',
        'f) conservar os dados apenas pelo tempo necessário;',
        'g) não vender dados pessoais;',
        'h) atender aos direitos dos titulares;',
        'i) manter registro das operações de tratamento;',
        'j) elaborar relatórios de impacto quando exigidos;',
        'k) limitar o acesso a quem dele necessite para o seu trabalho.',
      ],
      '15.3. Quanto à responsabilidade pelo tratamento:',
      [
        '15.3.1. cada Parte responde pelo tratamento que realizar;',
        '15.3.2. nenhuma das Partes responde pelo tratamento realizado pela outra em desacordo com a lei;',
        '15.3.3. a Parte que causar dano aos titulares deve repará-lo;',
        '15.3.4. os dados são eliminados quando cumprida a sua finalidade, salvo obrigação legal de conservá-los.',
      ],
    ],
  },
  {
    heading: '16. DAS DISPOSIÇÕES GERAIS',
    paragraphs: [
      '16.1. O AFILIADO responde:',
      'I - por seus comentários;',
      'II - pela forma como compartilha os links, inclusive por Spam;',
      'III - pelos próprios custos.',
      '16.2. A TORVALE pode alterar suas políticas comerciais a qualquer momento.',
      '16.3. A TORVALE pode encerrar o programa a qualquer momento e sem aviso prévio, devendo apenas os valores dos negócios concretizados e ainda não pagos.',
      '16.4. Estes Termos de Uso não criam vínculo societário nem trabalhista entre as Partes.',
      '16.5. É vedada a cessão destes Termos de Uso, salvo pela TORVALE a empresas do seu grupo.',
      '16.6. A tolerância de uma das Partes não significa renúncia a direitos.',
      '16.7. As alterações destes Termos de Uso são comunicadas:',
      'I - por e-mail; ou',
      'II - no Portal do Afiliado.',
      [
        '16.7.1. O AFILIADO tem 3 (três) dias úteis para se opor às alterações, e o seu silêncio significa aceitação.',
        '16.7.2. A oposição significa a saída do programa, com o pagamento da Bonificação devida.',
      ],
      '16.8. As mensagens eletrônicas trocadas entre as Partes servem como prova.',
      '16.9. A invalidade de uma cláusula não afeta as demais.',
    ],
  },
  {
    heading: '17. DO FORO',
    paragraphs: [
      '17.1. Estes Termos de Uso são regidos pela lei brasileira, e fica eleito o foro da comarca da sede da empresa operadora da TORVALE.',
    ],
  },
]
