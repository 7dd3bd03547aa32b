import { CircleCheck, CircleX } from 'lucide-react'
import { EmptyPage } from '#/core/components/EmptyPage'
import { CloseBar } from './BuildBusinessTalkToSpecialistScreen'

/** Whether the store will call. */
export const BuildBusinessResultTalkToSpecialistScreen = ({ success }: { success: boolean }) => (
  <>
    <CloseBar />
    <main>
      {success ? (
        <EmptyPage
          icon={<CircleCheck size={64} color="var(--green)" />}
          title="Seus dados foram enviados com sucesso."
          text="Em breve entraremos em contato."
        />
      ) : (
        <EmptyPage
          icon={<CircleX size={64} color="var(--red)" />}
          title="Ops! Não foi possível enviar seus dados."
          text="Tente novamente dentro de instantes."
        />
      )}
    </main>
  </>
)
