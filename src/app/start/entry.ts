// Import this first: all other modules rely on its polyfills and on its limit of the window's width.
import './engineGaps';
import { registerRootComponent } from 'expo';
import { App } from './App';
import { fixAndroidDeviceFontFamily } from './deviceFont';

fixAndroidDeviceFontFamily();
registerRootComponent(App);

// `npm run phone` runs the app without a phone, and controls it through these modules.
if (process.env.EXPO_PUBLIC_PHONE_STAND_IN)
  void Promise.all([
    import('@/base/route/navigation'),
    import('@/network/log/Log'),
    import('@/app/areas'),
    import('@/network/query/cache'),
    import('@/base/texts/AppLang'),
  ]).then(
    ([
      { navigationContainerRef: navigation },
      { Log },
      { areas },
      { queryClient: client },
      { changeNewLang },
    ]) => Object.assign(globalThis, { appInside: { navigation, Log, areas, client, changeNewLang } }),
  );
