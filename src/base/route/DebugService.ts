import { Constants } from '@/platform/build/constants';
import { navigate } from './navigation';

/** The way to the developer pages, in builds that have them. */
export const DebugService = {
  isDebugEnable: () => Constants.debugSettingEnabled,
  toDebugPage: () => {
    if (DebugService.isDebugEnable()) navigate('DebugPage');
  },
};
