import { Constants } from '@/platform/build/constants';
import { navigate } from './navigation';

/** Opens the developer page, in builds that have it. */
export const DebugService = {
  isDebugEnable: () => Constants.debugSettingEnabled,
  toDebugPage: () => {
    if (DebugService.isDebugEnable()) navigate('DebugPage');
  },
};
