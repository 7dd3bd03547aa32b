import { QrCode } from 'lucide-react'
import { TopBar } from '#/core/components/TopBar'
import { Block } from '#/products/components/product/Block'
import styles from './texts.module.css'

/** Explains to customers when they get an exclusive price: only through a special link or QR code. */
export const PplPage = () => (
  <>
    <TopBar title="Regras Preço Exclusivo" />
    <main className={styles.page}>
      <Block className={styles.text}>
        <p className={styles.mark}>
          <QrCode size={36} aria-hidden />
          Preço exclusivo
        </p>
        <p>
          O preço exclusivo é valido apenas ao ler o QR Code especial ou clicando em uma promoção exclusiva enviada através de
          alguns canais, como por exemplo, e-mail marketing ou links divulgados por nossos parceiros.
        </p>
        <p>
          A condição especial depende da disponibilidade de estoque do produto e a data de validade da campanha, podendo também
          existir um limite de peças por compra;
        </p>
      </Block>
    </main>
  </>
)
