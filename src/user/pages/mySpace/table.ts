/*
 * Registers the account page, the photo cropping page and the photo source sheet, each with a
 * dynamic import that fetches its code on demand.
 */
import type { DialogTable } from '#/routes/dialogs'
import type { NoParams, PageTable, Returns } from '#/routes/table'

export type MySpacePages = {
  MySpacePage: NoParams
  /**
   * A File has no text form that could go into an address, so `photo` is also named in
   * `memoryOnly` below.
   */
  CropPhotoPage: { photo: File } & Returns<File>
}

export const mySpacePages: PageTable<MySpacePages> = {
  MySpacePage: { title: 'Meu Espaço', address: '/minha-conta', load: () => import('./MySpacePage') },
  CropPhotoPage: {
    title: 'Foto do perfil',
    address: '/minha-conta/foto',
    memoryOnly: ['photo'],
    endsAtReload: true,
    load: () => import('./CropPhotoPage'),
  },
}

export type MySpaceDialogs = {
  PhotoSourceSheet: NoParams
}

export const mySpaceDialogs: DialogTable<MySpaceDialogs> = {
  PhotoSourceSheet: {
    kind: 'sheet',
    load: () => import('#/user/components/mySpace/PhotoSourceSheet'),
  },
}
