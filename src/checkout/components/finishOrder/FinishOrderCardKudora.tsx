/*
 * Asks for the customer's profession on a finished order. `FinishOrderCardKudora` only decides
 * from the order and the store's settings whether to ask; `ProfessionForm` does the asking and
 * keeps its state in a `ProfessionController`. The form shows a dropdown of professions, or a free
 * text field once `isOtherChosen` is true, and the link in that field clears the choice.
 * Submitting goes through the controller, which also tells when sending is under way and when a
 * missing choice must be marked as an error.
 */
import { Data } from '#/appConfig/Data'
import { ProfessionController } from '#/checkout/controllers/finishOrder/ProfessionController'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { useController } from '#/core/ChangeNotifier'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { DropdownButtonFormField } from '#/core/components/DropdownButtonFormField'
import { KudoraMark } from '#/core/components/icons/KudoraMark'
import { Panel } from '#/core/components/Panel'
import styles from './FinishOrderCardKudora.module.css'

/**
 * Asks customers for their profession, and rewards them with points. Hidden if the customer is a company, if the
 * profession is already known, or if the store has turned this reward off.
 */
export function FinishOrderCardKudora({ order }: { order: FinishOrderModel }) {
  const isPerson = order.orderInfoClient.typePerson === 'F'
  // An empty or missing `profession` counts as not yet known. A filled one hides the card.
  const isFormVisible = isPerson && !order.profession && Data.genericConfig.habilitaKudoraDeCliente
  // The form is a component of its own so that its controller is only created when the form is
  // shown. Hooks can't be called conditionally in here.
  return isFormVisible ? <ProfessionForm order={order} /> : null
}

function ProfessionForm({ order }: { order: FinishOrderModel }) {
  // The methods are taken off the controller and called without it, so they must work without
  // getting `this` from the call.
  const controller = useController(() => new ProfessionController(order))
  const {
    professions,
    chosenProfession,
    isOtherChosen,
    typedProfession,
    isSending,
    isSelectionErrorShown,
    chooseProfession,
    setTypedProfession,
    sendProfessionIfChosen,
  } = controller
  return (
    <Panel>
      <h2 className={styles.title}>
        Responda e ganhe
        <KudoraMark size={24} />
      </h2>
      <form
        className={styles.form}
        onSubmit={event => {
          // Without this, the browser would submit the form itself and load a new page.
          event.preventDefault()
          void sendProfessionIfChosen()
        }}
      >
        {isOtherChosen ? (
          <DefaultTextFormFild
            label="Profissão"
            value={typedProfession}
            onChange={setTypedProfession}
            autoFocus
            disabled={isSending}
            validator={text => (text.trim() ? null : 'Preencha esse campo!')}
            suffix={
              <button type="button" className={styles.change} onClick={() => chooseProfession(undefined)}>
                alterar
              </button>
            }
          />
        ) : (
          <DropdownButtonFormField
            label="Profissão"
            hint="Qual sua profissão?"
            items={professions.map(profession => ({ value: profession, label: profession.profissao }))}
            value={chosenProfession}
            onChange={chooseProfession}
            disabled={isSending}
            error={isSelectionErrorShown ? 'Escolha uma opção!' : null}
          />
        )}
        <ButtonOutilneWidget type="submit" isBusy={isSending}>
          Enviar profissão
        </ButtonOutilneWidget>
      </form>
    </Panel>
  )
}
