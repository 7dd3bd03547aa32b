/*
 * Collects the description and files for a service request, as far as the current node asks for
 * them. The text and files live in local state that starts from the request, and they return to
 * the controller as a changed copy when the customer continues. The same two checks decide the
 * hint, whether the bar allows continuing and what happens on a click, so these can't contradict
 * each other.
 */
import { ImagePlus } from 'lucide-react'
import { useRef, useState } from 'react'
import { Attachments } from '#/core/components/attachments/Attachments'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { Panel } from '#/core/components/Panel'
import { showError } from '#/core/OurSnackbar'
import { ContinueBar } from '#/user/components/autoService/ContinueBar'
import { ServicePage } from '#/user/components/autoService/ServicePage'
import styles from './DescriptionAndUploadPage.module.css'
import type { ServiceTicketPages } from './table'

const maxFiles = 3
/**
 * Used both for the limit in Attachments and for the text of the note, which keeps the two in
 * step.
 */
const maxMegabytes = 10
/**
 * The note on the page names the formats by hand, so a change here needs one there too.
 */
const acceptedTypes = ['JPG', 'JPEG', 'PNG', 'PDF', 'XML']

export function DescriptionAndUploadPage(props: ServiceTicketPages['DescriptionAndUploadPage']) {
  const { controller, request, withDescription, descriptionRequired, withUpload, uploadRequired } = props
  const { onTapValidationsActions: openNextPageOrCreateTicket } = controller
  // an earlier page may already have asked for the description and the files
  const [description, setDescription] = useState(request.description)
  // Files are added and removed with updater functions, so several additions in a row build on
  // each other instead of overwriting the list. Removal compares the objects themselves: two files
  // with equal names remain separate.
  const [uploads, setUploads] = useState(request.uploads)
  const field = useRef<HTMLTextAreaElement>(null)

  // Spaces alone count as no text, as "   " trims to an empty string. If the field isn't shown or
  // isn't required, the text is never missing.
  const isTextMissing = withDescription && descriptionRequired && !description.trim()
  const isFileMissing = !withDescription && !uploads.length
  const textHint = isTextMissing ? 'Descreva o problema' : 'Clique em continuar'
  // With the field shown and required, an empty text gives "Descreva o problema" and a filled one
  // "Clique em continuar". Without the field, the hint asks for a photo, and it is also the error
  // shown when there is none.
  const hint = withDescription ? textHint : 'Selecione alguma foto'

  // At most one of the two checks can be true, because one needs the description field and the
  // other its absence. A missing text moves the focus to the field, whereas a missing file has no
  // field to focus and is reported as an error.
  function continueIfComplete() {
    if (isTextMissing) return field.current?.focus()
    if (isFileMissing) return showError(hint)
    // Spreads the request into a new object, so the one received from the earlier page stays as it
    // was. The text is trimmed only here, which leaves the customer's typing alone until then.
    return openNextPageOrCreateTicket({ ...request, description: description.trim(), uploads })
  }

  return (
    <ServicePage controller={controller}>
      <main className="cards">
        {withDescription && (
          <Panel title={`${descriptionRequired ? '*' : ''}${getQuestion(request.node.subject)}`}>
            <DefaultTextFormFild
              ref={field}
              label="Sua mensagem aqui..."
              name="description"
              maxLines={5}
              maxLength={215}
              value={description}
              onChange={setDescription}
            />
          </Panel>
        )}
        {withUpload && (
          <Panel
            title={
              uploadRequired
                ? '* Favor anexar foto do comprovante para agilizar seu atendimento'
                : 'Favor anexar fotos do produto e da embalagem para agilizar o atendimento'
            }
          >
            <p className={styles.note}>
              Certifique-se de que as fotos estejam em boa qualidade. Aceitamos: .JPG, .PNG .PDF .XML de até {maxMegabytes} MB.
            </p>
            <Attachments
              files={uploads}
              maxFiles={maxFiles}
              maxMegabytes={maxMegabytes}
              accepts={acceptedTypes}
              onAdd={file => setUploads(files => [...files, file])}
              onRemove={file => setUploads(files => files.filter(otherFile => otherFile !== file))}
            >
              <ImagePlus size={24} aria-hidden />
              {uploads.length ? 'Clique para escolher ou tirar mais foto' : 'Clique para escolher ou tirar foto'}
            </Attachments>
          </Panel>
        )}
      </main>
      <ContinueBar hint={hint} canContinue={!isTextMissing && !isFileMissing} onContinue={continueIfComplete} />
    </ServicePage>
  )
}

/**
 * The comparison ignores case, so "Outros" and "OUTROS" both get the open question. Every other
 * subject gets the one that asks for more about the problem.
 */
const getQuestion = (subject: string) =>
  subject.toUpperCase() === 'OUTROS' ? 'Em que podemos lhe ajudar?' : 'Conte-nos um pouco mais do seu problema.'
