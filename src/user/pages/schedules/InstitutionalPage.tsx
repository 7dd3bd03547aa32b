import { MonitorPlay } from 'lucide-react'
import { Panel } from '#/core/components/Panel'
import { TopBar } from '#/core/components/TopBar'
import styles from '#/user/components/schedules/schedules.module.css'

/** Explains what the video calls with specialists are for. */
export const InstitutionalPage = () => (
  <>
    <TopBar title="Atendimento por vídeo" />
    <main className="cards">
      <Panel>
        <div className={styles.story}>
          <MonitorPlay size={96} strokeWidth={1.2} aria-hidden />
          <p>Queremos estar mais próximo de você, para isso agora temos atendimento via video chamada!</p>
          <p>
            Exclusivamente pelo nosso app você poderá agendar um horário para realizar seu pedido frente a frente com um de nossos
            vendedores e tirar todas suas dúvidas antes de fechar seu pedido
          </p>
          <p>Cada vez mais próximos, mesmo à distância.</p>
        </div>
      </Panel>
    </main>
  </>
)
