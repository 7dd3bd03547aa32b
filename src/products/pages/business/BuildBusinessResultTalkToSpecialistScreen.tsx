/*
 * Shows how a call request ended. The outcome is the key for the icon and the texts, and it also
 * picks the button label, while the button itself goes back one page in each case. After a failure
 * that page is the form, which its sender left open underneath.
 */
import { CircleCheck, CircleHelp, CircleX } from 'lucide-react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { EmptyPage } from '#/core/components/EmptyPage'
import { type CallRequestOutcome, callRequestTexts } from '#/products/controllers/callRequest'
import { goBack } from '#/routes/stack'
import { CloseBar } from './BuildBusinessTalkToSpecialistScreen'

/** Tells the customer whether the store will call them. After a failure, the button returns to the form. */
export const BuildBusinessResultTalkToSpecialistScreen = ({ outcome }: { outcome: CallRequestOutcome }) => (
  <>
    <CloseBar />
    <main>
      <EmptyPage icon={icons[outcome]} {...callRequestTexts[outcome]}>
        <ButtonBackgroundColorWidget onClick={goBack}>
          {outcome === 'failed' ? 'Tentar novamente' : 'Voltar'}
        </ButtonBackgroundColorWidget>
      </EmptyPage>
    </main>
  </>
)

/**
 * Needs an entry for each outcome. It may stand below the component because it's read only on
 * rendering, when the module has been fully evaluated.
 */
const icons = {
  sent: <CircleCheck size={64} color="var(--green)" />,
  failed: <CircleX size={64} color="var(--red)" />,
  unclear: <CircleHelp size={64} />,
}
