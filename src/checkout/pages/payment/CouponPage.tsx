/*
 * Lets a signed-in customer pay with a voucher from a list or with a coupon code that they type.
 * `Coupons` creates the controller with the id of its page and passes it to `Vouchers`, so the
 * list and the form work on the same state. Choosing a card applies that voucher immediately,
 * while a typed code is applied when the form is submitted. In both cases the veil depends on the
 * controller's `isApplying`.
 */
import { CouponController } from '#/checkout/controllers/payment/CouponController'
import { useController } from '#/core/ChangeNotifier'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { ChoiceCard } from '#/core/components/ChoiceCard'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { Form } from '#/core/components/Form'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import { usePageId } from '#/routes/PageStack'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import styles from './payment.module.css'

export const CouponPage = () => (
  <RequireSignIn title="Como você prefere pagar ?" subject="seus vales">
    {() => <Coupons />}
  </RequireSignIn>
)

function Coupons() {
  const page = usePageId()
  const controller = useController(() => new CouponController(page))
  // The skeleton is shown only while there are no vouchers yet, so loading them again leaves the
  // form and the typed text in place. A failed load doesn't hide the form either: the customer can
  // still type a coupon.
  const { value: vouchers, isLoading, isApplying, couponText, errorMessage, setCouponText, applyTypedCoupon } = controller
  return (
    <>
      <main className="cards">
        {isLoading && !vouchers ? (
          <>
            <Skeleton width="33%" height={38} />
            <Skeleton height={269} />
          </>
        ) : (
          <>
            <h2 className={styles.heading}>{vouchers?.length ? 'Selecione um vale ou digite seu cupom' : 'Digite seu cupom'}</h2>
            <Panel>
              <Vouchers controller={controller} />
              <Form submitLabel="Aplicar" onSubmit={applyTypedCoupon}>
                <DefaultTextFormFild label="Insira seu cupom" value={couponText} onChange={setCouponText} error={errorMessage} />
              </Form>
            </Panel>
          </>
        )}
      </main>
      {isApplying && <LoadWidget isVeil message="Aguarde ..." />}
    </>
  )
}

function Vouchers({ controller }: { controller: CouponController }) {
  const { usableVouchers, failure, selectedVoucherId, load, applyVoucher } = controller
  // The failure is checked before the empty list. In the other order, a failed load that left the
  // list empty would tell the customer that they have no vouchers, and offer no way to try again.
  if (failure) {
    return (
      <>
        <p className={styles.none}>Não foi possível carregar seus vales</p>
        <ButtonOutilneWidget onClick={load}>Tentar novamente</ButtonOutilneWidget>
      </>
    )
  }
  if (!usableVouchers.length) return <p className={styles.none}>Nenhum vale liberado no momento! :(</p>
  return (
    <div className={styles.vouchers}>
      {usableVouchers.map(({ valleyId, date, expirationDate, discount }) => (
        <ChoiceCard
          key={valleyId}
          name="voucher"
          isChosen={valleyId === selectedVoucherId}
          onChoose={() => applyVoucher(valleyId)}
        >
          {(date || expirationDate) && (
            <span className={styles.line}>
              {date && <span>Data: {date}</span>}
              {expirationDate && <span>Validade: {expirationDate}</span>}
            </span>
          )}
          <span className={styles.line}>
            <span>Valor: {discount}</span>
            <span className={styles.available}>Disponível</span>
          </span>
          <b className={styles.code}>{valleyId}</b>
        </ChoiceCard>
      ))}
    </div>
  )
}
