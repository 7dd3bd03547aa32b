import { SendHorizontal } from 'lucide-react'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { IconButton } from '#/core/components/IconButton'
import type { UserModel } from '#/core/models/UserModel'
import type { LivePageController } from '#/live/controllers/LivePageController'
import { push } from '#/routes/stack'

/** A message to the host of the live sale. */
export function ChatBar({ controller, user }: { controller: LivePageController; user?: UserModel }) {
  const { message, blocked } = controller
  if (!user) return <ButtonOutilneWidget onClick={() => push('LoginPage')}>Clique para fazer seu login</ButtonOutilneWidget>
  if (blocked.includes(user.idClient)) return null
  const send = () => void controller.send(user)
  return (
    <DefaultTextFormFild
      label="Mensagem"
      hint="Envie sua Mensagem"
      enterKeyHint="send"
      value={message}
      onChange={text => controller.type(text)}
      onEditingComplete={send}
      suffix={
        <IconButton label="Enviar" onClick={send}>
          <SendHorizontal size={22} />
        </IconButton>
      }
    />
  )
}
