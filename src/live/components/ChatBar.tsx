import { SendHorizontal } from 'lucide-react'
import { useState } from 'react'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { IconButton } from '#/core/components/IconButton'
import type { UserModel } from '#/core/models/UserModel'
import type { LivePageController } from '#/live/controllers/LivePageController'
import { push } from '#/routes/stack'

/** The field in which a customer writes to the host of a live sale. */
export function ChatBar({ controller, user }: { controller: LivePageController; user?: UserModel }) {
  const [message, setMessage] = useState('')
  if (!user) return <ButtonOutilneWidget onClick={() => push('LoginPage')}>Clique para fazer seu login</ButtonOutilneWidget>
  if (controller.blockedCustomerIds.includes(user.idClient)) return null
  const sendAndClearField = async () => {
    if (!message.trim()) return setMessage('')
    const isSent = await controller.sendMessage(message, user)
    if (!isSent) return
    // while this message was being sent, the customer may have typed the next one: keep that
    setMessage(currentText => (currentText === message ? '' : currentText))
  }
  return (
    <DefaultTextFormFild
      label="Mensagem"
      hint="Envie sua Mensagem"
      enterKeyHint="send"
      value={message}
      onChange={setMessage}
      onEditingComplete={sendAndClearField}
      suffix={
        <IconButton label="Enviar" onClick={sendAndClearField}>
          <SendHorizontal size={22} />
        </IconButton>
      }
    />
  )
}
