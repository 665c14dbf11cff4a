import { StorageUtils } from '@/network/store/StorageUtils';
import { isRecord } from '@/network/values';
import { serverOrigin } from '@/platform/build/serverOrigin';
import type { EventParams } from './analytics';
import { collect } from './collector';

/** Install attribution: which campaign a user came from. */
export const Appsflyer = {
  reportEvent: (name: string, params: EventParams = {}) =>
    collect({ kind: 'attribution', name, data: params }),

  /** Tells the attribution service of this phone, and learns from it where the install came from. */
  initAppsflyer: async (userProperties: EventParams) => {
    collect({ kind: 'attribution', name: 'start', data: userProperties });
    const reply = await fetch(`${serverOrigin()}/reportHost/conversion`);
    const data: unknown = reply.ok ? await reply.json() : undefined;
    if (isRecord(data)) Appsflyer.takeConversionData(data);
  },

  /** Keeps where the install came from, as the attribution service tells it. */
  takeConversionData: (data: { media_source?: unknown }) => {
    if (data.media_source) StorageUtils.setString('KEY_APP_INSTALL_MEDIA_SOURCE', String(data.media_source));
  },
};
