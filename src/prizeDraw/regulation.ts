/** This name and the legal text below are invented, until the business provides the real ones. */
const promoter = 'Torvale Ferramentas e Equipamentos Ltda.'

/**
 * One block of the regulation, held as plain text: neither field carries markup, and nothing in
 * this module calculates with the amounts, dates or quantities in the wording. References between
 * sections are plain words as well. Paragraph 12.3 names item 6.10, and 12.6 relies on the
 * approximation rule in section 11. Whoever moves, renumbers or removes one of those targets must
 * therefore also edit the paragraphs that point to it, because neither the compiler nor this
 * module would notice a reference that leads nowhere.
 */
interface Section {
  /**
   * The heading, with the section's number typed into it, as in "7 - QUANTIDADE DE SÉRIES:". The
   * number isn't derived from the position in `regulation`. A new section between 7 and 8 would
   * need new numbers in the titles of 8 to 16, and in the paragraphs that repeat their section's
   * number, such as 12.1 or 15.9. The colon at the end belongs to the string too: most titles have
   * it, but those of sections 2 and 16 don't.
   */
  title: string
  /**
   * The paragraphs in reading order, in one flat list. Items such as "a)", "b)" or "- " are
   * entries of their own and not nested under the paragraph that introduces them, so only their
   * position ties them to it. For example, "12.5 A promotora não responde por:" must stay directly
   * before its five entries with a dash, and the example of R$ 600,00 must follow 6.3. A section
   * with a single statement still needs an array, as section 7 has with just "6".
   */
  paragraphs: string[]
}

/**
 * Facts that stand in several sections must change together: the participation period in 5 and 9,
 * the elements per series in 8 and 11, the number of prizes in 9 and 10, and R$ 250,00 in 6.3 and
 * 6.4. Six series of 100.000 elements give 600.000 lucky numbers; 312345 is element 12345 of
 * series 3. Five lottery prizes ending in 7, 0, 4, 4 and 1 form the element 70441. By 6.9, orders
 * of R$ 200,00 and R$ 300,00 earn 0 + 1 numbers, while a single order of R$ 500,00 earns 2.
 */
export const regulation: Section[] = [
  {
    title: '1 - EMPRESAS PROMOTORAS:',
    paragraphs: [
      `1.1 - Empresa Mandatária: ${promoter}, Avenida das Oficinas, 1000, Distrito Industrial, São Paulo - SP, CEP 01000-000, CNPJ/MF nº 00.000.000/0001-00.`,
    ],
  },
  { title: '2 - MODALIDADE DA PROMOÇÃO', paragraphs: ['Assemelhada a Sorteio.'] },
  { title: '3 - ÁREA DE ABRANGÊNCIA:', paragraphs: ['Todo o território nacional.'] },
  { title: '4 - PERÍODO DA PROMOÇÃO:', paragraphs: ['De 01/10/2026 a 31/03/2027.'] },
  {
    title: '5 - PERÍODO DE PARTICIPAÇÃO:',
    paragraphs: ['De 01/10/2026, às 00h00, a 28/02/2027, às 23h59, horário de Brasília.'],
  },
  {
    title: '6 - CRITÉRIO DE PARTICIPAÇÃO:',
    paragraphs: [
      '6.1 Participa toda pessoa física ou jurídica, residente ou com sede no Brasil, que fizer compras nos canais de venda da promotora durante o período de participação.',
      '6.2 Só contam compras com pagamento aprovado.',
      '6.3 A cada R$ 250,00 em compras aprovadas, o participante recebe 1 (um) número da sorte.',
      'Exemplo: uma compra de R$ 600,00 dá direito a 2 (dois) números da sorte; o saldo de R$ 100,00 não passa para a compra seguinte.',
      '6.4 Para participar é preciso:',
      'a) ter cadastro no aplicativo com dados corretos;',
      'b) aceitar este regulamento no aplicativo;',
      'c) ter ao menos uma compra aprovada de R$ 250,00 ou mais.',
      '6.5 Não há limite de números da sorte por participante.',
      '6.6 Os números da sorte podem ser consultados no aplicativo, na área da promoção.',
      '6.7 Os números são atribuídos após a aprovação do pagamento, o que pode levar alguns minutos.',
      '6.8 O participante responde pela correção dos dados do seu cadastro.',
      '6.9 Compras de um mesmo pedido são somadas; compras de pedidos diferentes, não.',
      '6.10 Não participam os sócios, diretores e empregados da promotora e das agências envolvidas na promoção.',
      '6.11 Se todos os números da sorte forem distribuídos antes do fim do período, a participação é encerrada e comunicada nos canais da promotora.',
    ],
  },
  { title: '7 - QUANTIDADE DE SÉRIES:', paragraphs: ['6'] },
  { title: '8 - QUANTIDADE DE ELEMENTOS SORTEÁVEIS POR SÉRIE:', paragraphs: ['100.000'] },
  {
    title: '9 - APURAÇÃO E DESCRIÇÃO DE PRÊMIOS:',
    paragraphs: [
      'Data da apuração: 15/03/2027, às 14h00. Período de participação: de 01/10/2026 a 28/02/2027. Data do sorteio da Loteria Federal: 13/03/2027.',
      'Endereço da apuração: Avenida das Oficinas, 1000, Distrito Industrial, São Paulo - SP.',
      'Prêmio: 1 (uma) picape 0KM.',
    ],
  },
  { title: '10 - PREMIAÇÃO TOTAL:', paragraphs: ['Quantidade de prêmios: 1. Valor total da promoção: R$ 150.000,00.'] },
  {
    title: '11 - FORMA DE APURAÇÃO:',
    paragraphs: [
      'Elementos: cada série tem 100.000 elementos, numerados de 00.000 a 99.999.',
      'Número da sorte: tem seis algarismos; o primeiro é a série e os cinco seguintes são o elemento.',
      'Data do sorteio: se a Loteria Federal não for sorteada na data prevista, vale o sorteio seguinte.',
      'Série: é definida pela dezena simples do primeiro prêmio da Loteria Federal.',
      'Elemento: é formado pela unidade simples do primeiro ao quinto prêmio, lida de cima para baixo.',
      'Número contemplado: é a série seguida do elemento.',
      'Ganhador: é o participante que tiver o número contemplado e cumprir este regulamento.',
      'Aproximação: se o número contemplado não tiver sido distribuído, vale o número distribuído imediatamente superior da mesma série ou, na falta dele, o imediatamente inferior.',
      'Distribuição: os números da sorte são distribuídos de forma concomitante, aleatória e equitativa.',
    ],
  },
  {
    title: '12 - CRITÉRIOS DE DESCLASSIFICAÇÃO:',
    paragraphs: [
      '12.1 É desclassificado quem fornecer dados falsos ou incompletos.',
      '12.2 É desclassificado quem usar meios automáticos ou fraudulentos.',
      '12.3 É desclassificado quem estiver impedido de participar pelo item 6.10.',
      '12.4 É desclassificado quem não comprovar a compra, se isso for pedido.',
      '12.5 A promotora não responde por:',
      '- falhas da conexão do participante;',
      '- falhas dos serviços de terceiros;',
      '- dados informados com erro;',
      '- perda de acesso ao cadastro;',
      '- caso fortuito ou força maior.',
      '12.6 Na desclassificação do ganhador aplica-se a regra de aproximação.',
      '12.7 Perde o efeito o número da sorte de uma compra devolvida ou trocada.',
    ],
  },
  {
    title: '13 - FORMA DE DIVULGAÇÃO DO RESULTADO:',
    paragraphs: [
      '13.1 O resultado é divulgado no site e no aplicativo em até 10 dias após a apuração.',
      'a) O ganhador é avisado por telefone e por e-mail, conforme o seu cadastro.',
    ],
  },
  {
    title: '14 - ENTREGA DOS PRÊMIOS:',
    paragraphs: [
      '14.1 O prêmio é entregue em até 30 dias após a apuração, sem custo para o ganhador.',
      '14.2 No ato da entrega o ganhador apresenta:',
      'a) documento de identidade e CPF;',
      'b) comprovante de residência.',
      '14.3 O prêmio é pessoal e não pode ser trocado por dinheiro.',
      '14.4 Se o ganhador falecer, o prêmio é entregue aos seus sucessores.',
      '14.5 O direito ao prêmio prescreve em 180 dias após a apuração.',
    ],
  },
  {
    title: '15 - DISPOSIÇÕES GERAIS:',
    paragraphs: [
      '15.1 A participação implica a aceitação deste regulamento.',
      '15.2 Os dados pessoais são usados para a realização da promoção.',
      'a) O tratamento segue a política de privacidade da promotora.',
      '15.3 O ganhador autoriza o uso do seu nome e da sua imagem por 12 meses.',
      '15.4 Dúvidas são respondidas pelos canais de atendimento da promotora.',
      '15.5 Reclamações podem ser levadas aos órgãos de defesa do consumidor.',
      '15.6 A promoção pode ser suspensa por ordem da autoridade competente.',
      '15.7 O regulamento completo fica à disposição no site da promotora.',
      '15.8 A promotora recolhe os tributos devidos sobre o prêmio.',
      '15.9 Fica eleito o foro do domicílio do participante.',
    ],
  },
  {
    title: '16 - TERMO DE RESPONSABILIDADE',
    paragraphs: [
      'A promotora declara que cumpre a legislação das promoções comerciais.',
      'A promotora declara que as informações deste regulamento são verdadeiras.',
      'O prêmio não pode ser de comercialização proibida.',
      'O prêmio é comprado pela promotora antes da apuração.',
      'A divulgação da promoção é clara e traz o número do certificado de autorização.',
      'O regulamento não muda de modo que prejudique os participantes.',
      'Os números da sorte distribuídos são guardados até a prestação de contas.',
      'Os números são atribuídos sem interferência de pessoas.',
      'O acesso ao regulamento é livre durante toda a promoção.',
      'Nenhum participante paga para participar além do valor da sua compra.',
      'Os dados do ganhador são conferidos antes da divulgação.',
      'A entrega do prêmio é comprovada por recibo assinado.',
      'O imposto de renda sobre o prêmio é recolhido no prazo legal.',
      'O descumprimento sujeita a promotora às penalidades da lei.',
      'DA PRESTAÇÃO DE CONTAS: a documentação é apresentada à autoridade competente no prazo legal.',
    ],
  },
]
