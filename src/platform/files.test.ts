/*
 * Follows a file through the installed app's branches, with the phone's plugins replaced by mocks.
 * Each test sets how the viewer, the gallery or the share sheet reacts, then checks which of them
 * the file reached. `isNativeApp` is fixed to true, so browser downloads don't occur here.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { downloadOrViewFile, savePicture } from './files'

/**
 * Vitest moves `vi.mock` calls above the imports, so the object that their factories use has to be
 * hoisted too.
 */
const phone = vi.hoisted(() => ({
  isAndroid: true,
  viewFile: vi.fn(async (_: { path: string }) => {}),
  savePicture: vi.fn(async () => {}),
  openShareSheet: vi.fn(async (_: { files: string[] }): Promise<string | undefined> => ''),
}))
vi.mock('./shell', () => ({ isNativeApp: true }))
vi.mock('#/core/settings', async importOriginal => ({
  ...(await importOriginal<object>()),
  // A getter, so that each case can switch the phone after `files.ts` has been imported.
  get isAndroid() {
    return phone.isAndroid
  },
}))
vi.mock('@capacitor/filesystem', () => ({
  Directory: { Cache: 'CACHE' },
  Filesystem: { writeFile: async ({ path }: { path: string }) => ({ uri: `file:///cache/${path}` }) },
}))
vi.mock('@capacitor/file-viewer', () => ({ FileViewer: { openDocumentFromLocalPath: phone.viewFile } }))
vi.mock('./PhoneGallery', () => ({ PhoneGallery: phone }))
vi.mock('./share', () => ({ openShareSheet: phone.openShareSheet }))

beforeEach(() => vi.resetAllMocks())

const noApp = new Error('There is no app to open this document.')

// The first name loses its accents, then "/" and the blank become "_", and the leading dots go.
// "NOTA.PDF" shows that the iPhone's check of file endings ignores case.
test.each([
  { on: 'Android', name: '../devolução 7.pdf', savedAs: '_devolucao_7.pdf', opens: ['viewer'] },
  { on: 'Android', name: 'fotos.zip', savedAs: 'fotos.zip', failure: noApp, opens: ['viewer', 'share sheet'] },
  { on: 'an iPhone', name: 'NOTA.PDF', savedAs: 'NOTA.PDF', opens: ['viewer'] },
  { on: 'an iPhone', name: 'fotos.zip', savedAs: 'fotos.zip', opens: ['share sheet'] },
])('on $on, "$name" opens in: $opens', async ({ on, name, savedAs, failure, opens }) => {
  phone.isAndroid = on === 'Android'
  const opened: string[] = []
  const uri = `file:///cache/documents/${savedAs}`
  phone.viewFile.mockImplementationOnce(async ({ path }) => {
    opened.push('viewer')
    expect(path).toBe(uri)
    if (failure) throw failure
  })
  phone.openShareSheet.mockImplementationOnce(async ({ files }) => {
    opened.push('share sheet')
    expect(files).toEqual([uri])
    return ''
  })
  downloadOrViewFile(new File(['%PDF'], name))
  // `downloadOrViewFile` returns no promise, so this repeats the check until it holds.
  await vi.waitFor(() => expect(opened).toEqual(opens))
})

test('a picture counts as saved only if it is in the gallery', async () => {
  const picture = new File(['png'], 'qr-code.png')
  expect(await savePicture(picture)).toBe(true)
  expect(phone.openShareSheet).not.toHaveBeenCalled()

  for (const [choice, isSaved] of [
    ['com.apple.UIKit.activity.SaveToCameraRoll', true],
    ['com.whatsapp', false],
    [undefined, false], // the customer has closed the share sheet
  ] as const) {
    // Makes the gallery fail for one call, so that each choice is made in the share sheet.
    phone.savePicture.mockRejectedValueOnce(new Error('not implemented'))
    phone.openShareSheet.mockResolvedValueOnce(choice)
    expect(await savePicture(picture)).toBe(isSaved)
  }
})
