import { StorageUtils } from '@/network/store/StorageUtils';
import { isRecord } from '@/network/values';
import { serverOrigin } from '@/platform/build/serverOrigin';
import type { EventParams } from './analytics';
import { collect } from './collector';

/** Reports events to the service that finds out from which campaign a user installed the app. */
export const Appsflyer = {
  reportEvent: (name: string, params: EventParams = {}) =>
    collect({ kind: 'attribution', name, data: params }),

  /** Called at each start of the app. Reports it, and stores from which source the app was installed. */
  initAppsflyer: async (userProperties: EventParams) => {
    collect({ kind: 'attribution', name: 'start', data: userProperties });
    const reply = await fetch(`${serverOrigin()}/reportHost/conversion`);
    const data: unknown = reply.ok ? await reply.json() : undefined;
    if (isRecord(data)) Appsflyer.takeConversionData(data);
  },

  /** `media_source`: where the user found the app, such as "organic". Later reports contain it. */
  takeConversionData: (data: { media_source?: unknown }) => {
    if (data.media_source) StorageUtils.setString('KEY_APP_INSTALL_MEDIA_SOURCE', String(data.media_source));
  },
};
