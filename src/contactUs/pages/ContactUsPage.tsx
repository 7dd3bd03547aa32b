/*
 * Draws a contact page whose telephone list comes from `fetchStorePhones` by way of a `Loader`.
 * The advice and the opening hours are fixed text outside `AsyncContent`, so they don't depend on
 * the request. A tap on a row hands the number, as the service wrote it, to `callOrCopyNumber`,
 * which opens a `tel:` address on Android and copies the number elsewhere.
 */
import { Clock, Headset, Phone } from 'lucide-react'
import { fetchStorePhones } from '#/contactUs/repository/storePhones'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { ListRow } from '#/core/components/ListRow'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import { TopBar } from '#/core/components/TopBar'
import { Loader } from '#/core/Loader'
import { showError, showInfo } from '#/core/OurSnackbar'
import { isAndroid } from '#/core/settings'
import { launchUrl } from '#/platform/launchUrl'
import { copyText } from '#/platform/share'
import styles from './ContactUsPage.module.css'

/** Lists the store's telephone numbers, and says when somebody answers them. */
export function ContactUsPage() {
  // The loader sends its request as soon as it is created. `useController` keeps that one object
  // across redraws, so drawing the page again doesn't load the list again.
  const phones = useController(() => new Loader(fetchStorePhones))
  return (
    <>
      <TopBar title="Fale Conosco" />
      <main className="cards">
        <Description />
        <AsyncContent loader={phones} skeleton={<Skeleton height={152} />}>
          {phones => (
            <Panel isPadded={false}>
              {phones.map(({ title, phone }) => (
                <ListRow
                  key={title + phone}
                  title={title}
                  text={phone}
                  end={<Phone size={20} aria-hidden />}
                  onClick={() => callOrCopyNumber(phone)}
                />
              ))}
              {!phones.length && <p className={styles.none}>Nenhuma lista cadastrada</p>}
            </Panel>
          )}
        </AsyncContent>
      </main>
    </>
  )
}

/**
 * The opening hours are written out here and don't come with the numbers, so new hours mean a
 * change to this text.
 */
const Description = () => (
  <Panel>
    <div className={styles.description}>
      <Headset size={40} aria-hidden />
      <h2>Contato através do telefone!</h2>
      <p>
        Para entrar em contato com nosso departamento de vendas, o cliente pode usar os telefones abaixo com DDD locais para
        economizar nas ligações interurbanas. Basta selecionar o estado em que se encontra.
      </p>
      <p>Nosso atendimento está em funcionamento: </p>
      <p className={styles.hours}>
        <Clock size={20} aria-hidden />
        <span>
          <b>Seg </b>à <b>Sex </b>das <b>8h00 </b>às <b>20h00 </b>
          <br />
          <b>Sábados </b>das <b>8h00 </b>às <b>14h00 </b>
        </span>
      </p>
    </div>
  </Panel>
)

async function callOrCopyNumber(phone: string) {
  // Only brackets and hyphens are dropped and the outer spaces cut; inner spaces stay, so "0800
  // 400-0100" becomes "0800 4000100".
  const number = phone.replace(/[()-]/g, '').trim() // "(11) 4000-0100" becomes "11 40000100"
  if (isAndroid) return launchUrl(`tel: ${number}`) // the dialler ignores the spaces after "tel:" and in the number
  // on other systems, the customer pastes the number into the dialler themselves
  const isCopied = await copyText(number)
  // Copying can fail, so the customer is told of success only if `copyText` reports it.
  if (isCopied) showInfo('Telefone copiado!')
  else showError('Não foi possível copiar o telefone')
}
