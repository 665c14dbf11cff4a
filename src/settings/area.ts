/*
 * Defines the settings area with its pages, its deep links and the work to do at the start of the
 * app, which applies the stored time format.
 */
import { defineArea } from '@/base/route/defineArea';
import { initTimeFormat } from './preferences/timeFormat';

/**
 * Each page is a dynamic import, so its code loads when the function is called. The keys are the
 * route names, which `deepLinks` repeats.
 */
const routes = {
  AppAbout: () => import('./screens/about/AboutPage'),
  ColorModePage: () => import('./screens/app/ColorModePage'),
  customSetting: () => import('./screens/app/AppSettingPage'),
  // Another name of `SupportPage`.
  CustomSupport: () => import('./screens/support/SupportPage'),
  LanguagePage: () => import('./screens/language/LanguagePage'),
  SupportChatPage: () => import('./screens/support/SupportChatPage'),
  SupportPage: () => import('./screens/support/SupportPage'),
  TimeFormatPage: () => import('./screens/app/TimeFormatPage'),
};

/**
 * Derives the types from `routes`, so a new page needs no second declaration here.
 */
declare module '@/base/route/params' {
  interface AreaRoutes {
    settings: typeof routes;
  }
}

export const settingsArea = defineArea({
  name: 'settings',
  routes,
  // Links can open these pages, but set no parameters.
  deepLinks: {
    AppAbout: [],
    ColorModePage: [],
    customSetting: [],
    CustomSupport: [],
    LanguagePage: [],
    SupportChatPage: [],
    SupportPage: [],
    TimeFormatPage: [],
  },
  start: [initTimeFormat],
});
