/*
 * Sends the fingerprint id that this device has stored to the server, and stores the id that comes
 * back. The time of the last successful request is stored beside it and limits how often this
 * happens.
 */
import { firstValueFrom } from 'rxjs';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { toOptionalId, toRecordOrEmpty } from '@/network/answer/fields';
import { report } from '@/network/report/analytics';
import { Network } from '@/network/request/Network';
import { StorageUtils } from '@/network/store/StorageUtils';
import { Constants } from '@/platform/build/constants';
import { serverOrigin } from '@/platform/build/serverOrigin';

const { KEY_FPP_DID, KEY_FPP_DID_LAST_REQUEST_TIME } = LocalStorageKey;
/**
 * In milliseconds: 30 × 24 × 60 × 60 × 1000.
 */
const thirtyDays = 2_592_000_000;

/** Requests the fingerprint service's id for this device, once in 30 days. */
export const refreshVisitorId = async () => {
  const lastTime = StorageUtils.getString(KEY_FPP_DID_LAST_REQUEST_TIME);
  // A stored time that isn't a number gives `NaN`, which is not below the limit, so the request is
  // sent.
  if (lastTime && Date.now() - Number(lastTime) < thirtyDays) return;
  const storedId = StorageUtils.getString(KEY_FPP_DID);
  const reply = await firstValueFrom(
    Network.post({
      url: `${serverOrigin()}/fingerprintHost/visitor`,
      data: {
        page: 'init',
        usage: 'refresh_fpp',
        device_id: Constants.deviceId,
        client_id: Constants.clientId,
        fpp_did: storedId ?? '',
      },
    }),
  );
  const visitorId = toOptionalId(toRecordOrEmpty(reply).visitorId);
  // Without an id, the next start tries again.
  if (!visitorId) return;
  // Stored for an unchanged id, too, so that this also starts a new period.
  StorageUtils.setString(KEY_FPP_DID_LAST_REQUEST_TIME, String(Date.now()));
  if (visitorId === storedId) report('fingerprint_visitorId_duplicate', { visitorId });
  else StorageUtils.setString(KEY_FPP_DID, visitorId);
};
