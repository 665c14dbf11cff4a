import { StackActions } from '@react-navigation/native';
import { Platform } from 'react-native';
import { Constants } from '@/platform/build/constants';
import { switchAppHomeMain } from './homeMain';
import { navigationContainerRef } from './navigation';
import { type HomeMainName, homeMainData } from './openHome';

/** A page with the page inside it that is meant, to any depth. */
interface NestedParams {
  screen?: string;
  params?: NestedParams | object;
}

const open = (name: string, params?: object) =>
  (navigationContainerRef.navigate as (name: string, params?: object) => void)(name, params);

const navigateInside = (route: HomeMainName, nested: NestedParams) => {
  if (!navigationContainerRef.isReady()) return;
  const { screen, params } = nested;
  if (!screen) {
    open(route, { ...nested });
    return;
  }
  const index = navigationContainerRef.getRootState()?.index ?? 0;
  if (Platform.OS === 'android' && index > 1) navigationContainerRef.dispatch(StackActions.popToTop());
  setTimeout(() => open(route, { screen, params: { ...params } }), 0);
};

/** Opens a home of the app, switching from the other one where needed; for any other page it calls back. */
export const interceptorSwitchRoot = (route: string, callback: () => void, params: NestedParams = {}) => {
  if (route !== 'main' && route !== 'TrelmMain') {
    callback();
    return;
  }
  const current = homeMainData.read().name ?? 'main';
  const isSwitch = route !== current && !(route === 'TrelmMain' && Constants.isDunra);
  if (isSwitch) switchAppHomeMain(route, params);
  else navigateInside(route, params);
};
