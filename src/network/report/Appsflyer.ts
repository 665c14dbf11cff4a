import { StorageUtils } from '../store/StorageUtils';
import { collect } from './collector';
import type { EventParams } from './analytics';

/** Install attribution: which campaign a user came from. */
export const Appsflyer = {
  reportEvent: (name: string, params: EventParams = {}) =>
    collect({ kind: 'attribution', name, data: params }),

  /** Keeps where the install came from, as the attribution service tells it. */
  takeConversionData: (data: { media_source?: unknown }) => {
    if (data.media_source) StorageUtils.setString('KEY_APP_INSTALL_MEDIA_SOURCE', String(data.media_source));
  },
};
