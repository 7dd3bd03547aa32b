/*
 * Shows the rules for coupons and vouchers as a list of questions and answers. The texts are
 * constants of this module, so the page needs no controller and shows no loading state. It isn't
 * wrapped in `RequireSignIn`, unlike the page where a coupon is typed, so guests can read it too.
 */
import { Panel } from '#/core/components/Panel'
import { TopBar } from '#/core/components/TopBar'
import styles from './CouponRulesPage.module.css'

/**
 * Each entry is a question followed by its answer, in the order in which the page shows them. The
 * compiler infers `string[][]`, so it doesn't notice an entry without an answer: the page would
 * then show a heading with an empty paragraph.
 */
const rules = [
  [
    'Como aplicar o cupom de desconto ou o vale compras?',
    'A opção de inserir seu cupom de desconto ou vale compras aparece disponível na etapa de pagamento no site ou aplicativo. É só clicar em “Inserir cupom ou vale” e logo em seguida adicionar o código na caixa que aparecer.',
  ],
  [
    'Posso usar dois cupons ou dois vales ao mesmo tempo?',
    'Não, somente um cupom ou vale pode ser aplicado pois não são cumulativos.',
  ],
  [
    'Posso usar o mesmo cupom mais de uma vez?',
    'Os cupons têm validade de utilização de uma vez por CPF. Uma vez que o cupom já foi utilizado, não será possível utilizá-lo novamente, somente em um novo CPF.',
  ],
  [
    'Posso utilizar um cupom ou um vale e ainda ter frete grátis?',
    'Claro que pode! Aqui na Torvale você pode usar um cupom ou vale e ainda desfrutar do frete grátis. Mas atenção, é importante observar que o desconto se aplica apenas ao valor do produto e não para tornar o frete menor.',
  ],
  [
    'O cupom e os vales compras tem uma data de validade?',
    'Sim. Alguns cupons e vales funcionam somente por um dia, por exemplo. Fique de olho nas regras de uso de cada cupom ou vale compras  e aproveite ao máximo.',
  ],
  [
    'O cupom de desconto ou o vale pode ser aplicado no valor do frete?',
    'Não. O cupom de desconto e o vale age diminuindo o valor total do produto ou produtos Torvale, o frete não é alterado.',
  ],
  [
    'Meu cupom ou vale não está funcionando, o que faço?',
    'Para garantir que seu cupom ou vale sejam aceitos, certifique-se de que a grafia de ambos esteja correta, copiando e colando-o exatamente como apresentado, respeitando as letras maiúsculas e minúsculas. Não se esqueça também de verificar a data de validade do cupom e de seus vales.',
  ],
  [
    'O cupom de desconto e vale são válidos no site e no app?',
    'Isso irá depender do cupom e do vale, pois alguns são exclusivos para o app ou para o site. Sendo assim, é importante que você esteja atento às instruções de uso de cada cupom e de cada vale.',
  ],
  [
    'Posso usar o cupom do site nas lojas físicas?',
    'Não. Os cupons disponíveis no site ou App da Torvale não são válidos para compras nas lojas físicas.',
  ],
]

/**
 * The question is also the key of its section, so two entries must not have the same question. The
 * texts are rendered as plain text, which means that markup written into them would appear
 * literally.
 */
export const CouponRulesPage = () => (
  <>
    <TopBar title="Regras Cupom" />
    <main className="cards">
      <Panel title="Regras para uso de Cupom / Vale Compras">
        {rules.map(([question, answer]) => (
          <section key={question} className={styles.rule}>
            <h3>{question}</h3>
            <p>{answer}</p>
          </section>
        ))}
      </Panel>
    </main>
  </>
)
