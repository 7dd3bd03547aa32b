/*
 * Lists the places where the customer is signed in, and signs out one of them or all of them. A
 * controller made for this customer loads the list and carries out both actions, while
 * `AsyncContent` shows the list once it is there. The controller also says when a sign-out is
 * running, and a veil with a message is shown for that time.
 */
import { EllipsisVertical, LogOut, Monitor, Smartphone } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { EmptyPage } from '#/core/components/EmptyPage'
import { IconButton } from '#/core/components/IconButton'
import { ListRow } from '#/core/components/ListRow'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import { SlideAction } from '#/core/components/SlideAction'
import { SlideConfiguration, SlideItem, useSlideControls } from '#/core/components/SlideItem'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { openDialog } from '#/routes/dialogs'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import { isSameDevice } from '#/user/controllers/devices'
import { LoginDeviceController } from '#/user/controllers/myData/LoginDeviceController'
import type { DeviceLoginModel } from '#/user/models/DeviceLoginModel'
import styles from './LoginDevicePage.module.css'

export const LoginDevicePage = () => (
  <RequireSignIn title="Meus Logins" subject="seus logins">
    {user => <Devices customer={user.idClient} />}
  </RequireSignIn>
)

/**
 * Signing out one device starts without a question, while signing out everywhere has to be
 * confirmed in a dialog first. An empty list shows neither the panel nor the button for all
 * places.
 */
function Devices({ customer }: { customer: number }) {
  const controller = useController(() => new LoginDeviceController(customer))
  // The two methods are called later without the controller in front of them, so they have to be
  // bound to it if they use `this`.
  const { isSigningOut, signOutDevice, signOutAllDevices } = controller
  return (
    <main className="cards">
      <AsyncContent loader={controller} skeleton={<Skeleton height={240} />}>
        {devices =>
          devices.length ? (
            <>
              <Panel title="Logins detectados" isPadded={false}>
                <div className={styles.devices}>
                  <SlideConfiguration>
                    {devices.map(device => (
                      <ItemLoginDevice key={device.id} device={device} onDisconnect={() => signOutDevice(device)} />
                    ))}
                  </SlideConfiguration>
                </div>
              </Panel>
              <button
                type="button"
                className={styles.all}
                onClick={() =>
                  void openDialog('AppAlertDialog', {
                    title: 'Tem certeza que deseja sair de todos os locais?',
                    confirmLabel: 'Sair',
                    onConfirm: signOutAllDevices,
                  })
                }
              >
                <LogOut size={20} aria-hidden />
                Sair de todos os locais
              </button>
            </>
          ) : (
            <EmptyPage icon={<Smartphone size={64} />} title="Não há logins" />
          )
        }
      </AsyncContent>
      {isSigningOut && <LoadWidget isVeil message="Aguardando dados..." />}
    </main>
  )
}

const ItemLoginDevice = ({ device, onDisconnect }: { device: DeviceLoginModel; onDisconnect: () => unknown }) => (
  <SlideItem
    endActions={
      <SlideAction
        isDestructive
        onTap={slide => {
          // Closes the row before the sign-out starts. Otherwise it would stay open if the request
          // fails and the device remains in the list.
          slide.close()
          return onDisconnect()
        }}
      >
        <LogOut size={22} aria-hidden />
        Desconectar
      </SlideAction>
    }
  >
    <Device device={device} />
  </SlideItem>
)

function Device({ device: { channel, platform, version, deviceKey, title } }: { device: DeviceLoginModel }) {
  // Gets the controls of the `SlideItem` around it, so `Device` has to be rendered inside one.
  // That is why the content of the row is a component of its own. The button opens the same
  // actions for customers who don't swipe.
  const slide = useSlideControls()
  // Leaves out an empty part together with its separator: "Windows" and "11" give "Windows - 11",
  // and "Windows" without a version gives just "Windows".
  const name = [platform, version].filter(Boolean).join(' - ')
  return (
    <ListRow
      icon={channel === 'MOB' ? <Smartphone size={24} aria-hidden /> : <Monitor size={24} aria-hidden />}
      title={name}
      text={
        <>
          {isSameDevice(deviceKey, DeviceInfo.deviceKey) && <b className={styles.active}>Ativo Agora - </b>}
          {title}
        </>
      }
      end={
        <IconButton label={`Opções de ${name}`} onClick={() => slide.open()}>
          <EllipsisVertical size={20} />
        </IconButton>
      }
    />
  )
}
