import { useState } from 'react'
import { CustomSwitch } from '#/core/components/CustomSwitch'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { Form } from '#/core/components/Form'
import type { DialogProps } from '#/routes/dialogs'
import styles from './CreateNewListAlertDialog.module.css'
import { TitledDialog } from './TitledDialog'

export type CreateNewListAlertDialogParams = {
  title: string
  textButton: string
  name: string
  isPublic: boolean
  /** Called at every change of the name, so that the caller can keep it for the next time the dialog opens. */
  onName?: (name: string) => void
  /** The dialog closes only if this returns true. */
  onConfirm: (name: string, isPublic: boolean) => Promise<boolean>
}

/** Asks for the name of a favourite list, and whether others may see it. Also used to change an existing list. */
export function CreateNewListAlertDialog(props: DialogProps<CreateNewListAlertDialogParams>) {
  const { title, textButton, onName, onConfirm, close } = props
  const [name, setName] = useState(props.name)
  const [isPublic, setPublic] = useState(props.isPublic)

  async function saveListAndClose() {
    const isSaved = await onConfirm(name.trim(), isPublic)
    if (isSaved) close()
  }

  return (
    <TitledDialog title={title} close={close}>
      <Form submitLabel={textButton} veilText="Aguarde..." onSubmit={saveListAndClose}>
        <DefaultTextFormFild
          label="Nome da lista"
          autoFocus
          maxLength={50}
          enterKeyHint="done"
          validator={getListNameError}
          value={name}
          onChange={text => {
            setName(text)
            onName?.(text)
          }}
        />
        <label className={styles.public}>
          <CustomSwitch label="Tornar lista pública" value={isPublic} onChange={setPublic} />
          <span>
            Tornar lista pública
            <small>Quando você cria uma lista pública, você pode compartilhar com seus amigos.</small>
          </span>
        </label>
      </Form>
    </TitledDialog>
  )
}

function getListNameError(name: string) {
  const { length } = name.trim()
  if (!length) return 'Insira um nome para a sua nova lista de desejos'
  if (length < 3) return 'Digite ao menos 3 caracteres'
}
