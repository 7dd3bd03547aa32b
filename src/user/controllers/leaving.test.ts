/*
 * Checks that closing a page or signing out gives up what belonged to the customer: opened
 * documents, a running camera and microphone, and the memory of a sent access key. The app
 * believes that it runs on a phone, and the phone's file system is replaced by a set of paths, so
 * a deleted file is simply a path that has gone.
 */
import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserModel } from '#/core/models/UserModel'
import { downloadOrViewFile } from '#/platform/files'
import type { AccountModel } from '#/user/repository/accounts'
import { LoginController } from './login/LoginController'
import { sentAccessKey } from './login/sentAccessKey'
import { CallController } from './schedules/CallController'
import { UserController } from './UserController'

vi.mock('#/platform/shell', () => ({ isNativeApp: true }))
vi.mock('#/platform/share', () => ({ openShareSheet: async () => '' }))

/**
 * Vitest moves `vi.mock` above the imports. The set must be created just as early, because the
 * mocked file system uses it.
 */
const files = vi.hoisted(() => new Set<string>())
vi.mock('@capacitor/filesystem', () => ({
  Directory: { Cache: 'cache' },
  Filesystem: {
    writeFile: async ({ path }: { path: string }) => files.add(path),
    rmdir: async ({ path }: { path: string }) => {
      // The slash limits the deletion to files inside the folder: a neighbour whose name merely
      // starts in the same way stays. A `Set` may lose entries while it is looped over.
      for (const file of files) if (file.startsWith(`${path}/`)) files.delete(file)
    },
  },
}))

beforeEach(() => {
  scope.userController = new UserController()
})

describe('nothing of the customer stays behind', () => {
  test('a sign-out deletes the documents that they have opened', async () => {
    scope.userController.user = UserModel.fromJson({ codCliente: 1001 })
    downloadOrViewFile(new File(['invoice'], 'nota.pdf'))
    await vi.waitFor(() => expect(files.size).toBe(1))
    // The sign-out isn't awaited. The test waits only for its effect on the files.
    void scope.userController.signOut()
    await vi.waitFor(() => expect(files.size).toBe(0))
  })

  test('a closed video call stops the camera and the microphone', async () => {
    const running = new Set(['video', 'audio'])
    // Each track removes its own kind when it is stopped, so an empty set at the end proves that
    // both were stopped.
    const tracks = [...running].map(kind => ({ kind, stop: () => running.delete(kind) }))
    const stream = { getTracks: () => tracks, getAudioTracks: () => [], getVideoTracks: () => [] }
    vi.stubGlobal('navigator', { mediaDevices: { getUserMedia: async () => stream } })
    onTestFinished(() => void vi.unstubAllGlobals())
    const call = new CallController('sala')
    // The call must have received the stream before it is disposed of, since only then are there
    // tracks to stop.
    await vi.waitFor(() => expect(call.isConnecting).toBe(false))
    call.dispose()
    expect([...running]).toEqual([])
  })

  test('a closed sign-in page forgets that an access key was sent', () => {
    sentAccessKey.set({ account: { code: 1001 } as AccountModel, sentAt: Date.now() })
    const reopened = new LoginController('entry', () => {})
    // The new controller was asked for 'entry', but the key that was sent takes it straight to the
    // step where the key is typed.
    expect(reopened.step).toBe('accessKey')
    reopened.dispose()
    expect(new LoginController('entry', () => {}).step).toBe('entry')
  })
})
