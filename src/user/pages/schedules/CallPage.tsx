/*
 * Runs the video call of one appointment: the specialist's picture, the customer's own camera and
 * the buttons for microphone, camera and hanging up. The controller owns the streams and the
 * call's state, while the components here only display them and pass clicks on. Hanging up
 * replaces this page with the feedback page instead of pushing on top of it, so the call isn't
 * left underneath.
 */
import { Mic, MicOff, PhoneOff, SwitchCamera, VideoOff } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { useController } from '#/core/ChangeNotifier'
import { LoadWidget } from '#/core/components/LoadWidget'
import { TopBar } from '#/core/components/TopBar'
import { replace } from '#/routes/stack'
import { useOnReturnToApp } from '#/routes/useOnReturnToApp'
import { useIsPageOnTop } from '#/routes/useOnReturnToPage'
import { CallController } from '#/user/controllers/schedules/CallController'
import type { ScheduleModel } from '#/user/models/schedules/ScheduleModel'
import styles from './CallPage.module.css'

export function CallPage({ schedule: { hashRoom, attendant, idMeet, idCustomer } }: { schedule: ScheduleModel }) {
  const controller = useController(() => new CallController(hashRoom))
  // Both pictures can be undefined. Without the remote one a waiting text is shown, and without
  // the own one the button that switches cameras is disabled.
  const { picture, ownPicture, isConnecting, isMuted } = controller
  const isOnTop = useIsPageOnTop()
  // pauses the call while another page covers it, for example one that was opened by a push message
  useEffect(() => controller.setPaused(!isOnTop), [controller, isOnTop])
  return (
    <>
      <TopBar title="Atendimento por vídeo" />
      <main data-is-wide className={styles.page}>
        {picture ? (
          <Picture picture={picture} label="Especialista" />
        ) : (
          <p className={styles.waiting}>Por favor espere o usuário remoto se conectar</p>
        )}
        <div className={styles.own}>
          <OwnCamera picture={ownPicture} isConnecting={isConnecting} />
        </div>
        {attendant && <p className={styles.attendant}>{attendant.toUpperCase()}</p>}
        <div className={styles.tools}>
          <button type="button" aria-label="Microfone desligado" aria-pressed={isMuted} onClick={() => controller.toggleMute()}>
            {isMuted ? <MicOff size={22} aria-hidden /> : <Mic size={22} aria-hidden />}
          </button>
          <button
            type="button"
            className={styles.end}
            aria-label="Encerrar chamada"
            onClick={() => void replace('ServiceFeedbackPage', { idMeet, customer: Number(idCustomer) })}
          >
            <PhoneOff size={32} aria-hidden />
          </button>
          <button type="button" aria-label="Trocar câmera" disabled={!ownPicture} onClick={() => void controller.switchCamera()}>
            <SwitchCamera size={22} aria-hidden />
          </button>
        </div>
      </main>
    </>
  )
}

/**
 * The order of the checks matters: an existing picture wins even if isConnecting is still true.
 * The icon for a camera that is off appears only when there is neither a picture nor a connection
 * in progress.
 */
function OwnCamera({ picture, isConnecting }: { picture: MediaStream | undefined; isConnecting: boolean }) {
  if (picture) return <Picture picture={picture} label="Sua câmera" isOwn />
  if (isConnecting) return <LoadWidget color="#fff" />
  return <VideoOff size={32} role="img" aria-label="Sua câmera está desligada" />
}

function Picture({ picture, label, isOwn = false }: { picture: MediaStream; label: string; isOwn?: boolean }) {
  const video = useRef<HTMLVideoElement>(null)
  // A MediaStream can't be given to the video as a `src` address, so it is assigned to the element
  // after rendering. The effect runs again only when another stream arrives, which keeps ordinary
  // renders from restarting the video.
  useEffect(() => {
    video.current!.srcObject = picture
  }, [picture])
  // an iPhone pauses the video when the customer opens another app; a failure means that it can't play yet
  useOnReturnToApp(() => video.current?.play().catch(() => undefined))
  // only the front camera is mirrored: otherwise texts in front of the back camera would read backwards
  const isMirrored = isOwn && picture.getVideoTracks()[0]?.getSettings().facingMode !== 'environment'
  // The own video is muted so that customers don't hear themselves. For the mirroring, a camera
  // that reports "user" gives true and "environment" gives false. A webcam that reports no
  // facingMode also gives true, as undefined differs from "environment". The remote picture gives
  // false whatever its camera reports.
  return <video ref={video} aria-label={label} autoPlay playsInline muted={isOwn} data-is-mirrored={isMirrored} />
}
