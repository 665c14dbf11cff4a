import './engineGaps';
import { registerRootComponent } from 'expo';
import { App } from './App';
import { fixAndroidDeviceFontFamily } from './deviceFont';

fixAndroidDeviceFontFamily();
registerRootComponent(App);

// `npm run phone` runs the app without a phone: it opens pages by their names, and reads the log.
if (process.env.EXPO_PUBLIC_PHONE_STAND_IN)
  void Promise.all([
    import('@/base/route/navigation'),
    import('@/network/log/Log'),
    import('@/app/areas'),
  ]).then(([{ navigationContainerRef: navigation }, { Log }, { areas }]) =>
    Object.assign(globalThis, { appInside: { navigation, Log, areas } }),
  );
