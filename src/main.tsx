import '@fontsource/poppins/latin-400.css'
import '@fontsource/poppins/latin-600.css'
import '@fontsource/poppins/latin-700.css'
import './appConfig/theme.css'
import './appConfig/base.css'
import { createRoot } from 'react-dom/client'
import { MyApp } from './appConfig/MyApp'
import { scope } from './appConfig/scope'
import { ThemeModel } from './appConfig/ThemeModel'
import { CheckoutController } from './checkout/controllers/CheckoutController'
import { ProductController } from './products/controllers/ProductController'
import { NavigatorStateKVO } from './routes/NavigatorStateKVO'
import { replaceAll, restoreStack } from './routes/stack'
import { UserController } from './user/controllers/UserController'

if (!restoreStack()) void replaceAll('HomePage', { isStart: true })

scope.themeModel = new ThemeModel()
scope.navigatorState = new NavigatorStateKVO()
scope.userController = new UserController()
scope.checkoutController = new CheckoutController()
scope.productController = new ProductController()
scope.themeModel.apply()

createRoot(document.getElementById('app')!).render(<MyApp />)
