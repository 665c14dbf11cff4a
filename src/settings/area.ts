import { defineArea } from '@/base/area/defineArea';
import { initTimeFormat } from './preferences/timeFormat';

export const settingsArea = defineArea({
  routes: {
    AppAbout: () => import('./screens/about/AboutPage'),
    ColorModePage: () => import('./screens/app/ColorModePage'),
    customSetting: () => import('./screens/app/AppSettingPage'),
    CustomSupport: () => import('./screens/support/SupportPage'),
    LanguagePage: () => import('./screens/language/LanguagePage'),
    SupportPage: () => import('./screens/support/SupportPage'),
    TimeFormatPage: () => import('./screens/app/TimeFormatPage'),
  },
  start: [initTimeFormat],
});
