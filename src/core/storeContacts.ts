/** The store's phone numbers and pages. They are placeholders until the store provides the real ones. */
export const storeContacts = {
  customerService: '(11) 4000-0100',
  sales: '(11) 4000-0200',
  // paths on the store's site
  financingPage: '/financiamento',
  consortiumPage: '/consorcio',
}

/** The companies behind the extended warranty. These texts are placeholders until the store provides the real ones. */
export const warrantyInsurance = {
  process: '00000.000000/0000-00',
  insurer: 'Seguradora Exemplo S.A., CNPJ 00.000.000/0001-00, registro SUSEP 0000-0, Rua do Seguro, 100, São Paulo - SP',
  representative: 'Torvale Ferramentas e Equipamentos Ltda., CNPJ 00.000.000/0001-00',
  broker: 'Corretora Exemplo Ltda., CNPJ 00.000.000/0001-00, registro SUSEP 000000000',
  regulator: 'www.susep.gov.br, 0800 000 0000',
  regulatorPhone: '0800 000 0000',
  /** The government's page to look up insurance products. */
  registryPage: 'https://www.gov.br/pt-br/servicos/consultar-produtos-susep',
  serviceLines:
    'SAC: 0800 000 0001. Deficientes auditivos e de fala: 0800 000 0002. Atendimento 24 horas: 0800 000 0003. Sinistros: 0800 000 0004. Ouvidoria: 0800 000 0005, das 8h às 20h, de segunda a sexta, exceto feriados.',
}
