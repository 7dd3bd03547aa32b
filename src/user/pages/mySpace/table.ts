import type { DialogTable } from '#/routes/dialogs'
import type { Gives, Nothing, PageTable } from '#/routes/table'

export type MySpacePages = {
  MySpacePage: Nothing
  CropPhotoPage: { photo: File } & Gives<File>
}

export const mySpacePages: PageTable<MySpacePages> = {
  MySpacePage: { title: 'Meu Espaço', address: '/minha-conta', load: () => import('./MySpacePage').then(m => m.MySpacePage) },
  CropPhotoPage: { title: 'Foto do perfil', address: '/minha-conta/foto', handed: ['photo'], endsAtReload: true },
}

export type MySpaceDialogs = Nothing

export const mySpaceDialogs: DialogTable<MySpaceDialogs> = {}
