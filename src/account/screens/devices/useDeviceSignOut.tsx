/*
 * Opens a sheet for one device or for all, and sends the request once the user confirms. Both ways
 * meet in `revoke`, which closes the sheets, shows progress and reports the outcome. If this
 * device is among those signed out, the app signs out locally and goes to the main page instead of
 * showing a toast.
 */
import { useState } from 'react';
import { AccountManager } from '@/account/signedIn/AccountManager';
import type { SignedDevice } from '@/account/signedIn/signedDevices';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { toast } from '@/component/toast/toast';
import { queries } from '@/network/query/queries';
import { DeviceSheet } from './DeviceSheet';
import { parseDeviceManagerError, revokeSignedDevice } from './signedDeviceRequests';
import { signedDevices } from './useSignedDevices';

/** The server has already ended the sign-in of this device. */
const signOutThisDevice = () => {
  // The result isn't waited for; the page changes at once.
  AccountManager.shared.signOut().subscribe();
  navigate('main');
};

/** Opens the sheets that sign out devices. `isRevoking`: a request is pending, after which the page reloads the devices. */
export const useDeviceSignOut = () => {
  const st = useStr();
  const [isRevoking, setRevoking] = useState(false);

  const revoke = (device: SignedDevice | 'all', { includesThisDevice }: { includesThisDevice: boolean }) => {
    appSheet.dismissAll();
    setRevoking(true);
    ProgressHud.show();
    // Shared by success and failure, so that neither leaves the progress indicator or the flag on.
    const finish = () => {
      ProgressHud.dismiss();
      setRevoking(false);
    };
    revokeSignedDevice(device).subscribe({
      next: () => {
        // Not awaited: the user gets the answer while the list reloads.
        void queries.refresh(signedDevices.key);
        finish();
        // The caller must say whether this device is included, as the device record alone isn't
        // checked for it here.
        if (includesThisDevice) signOutThisDevice();
        else toast(st('device_signed_out'));
      },
      error: (error: unknown) => {
        finish();
        toast(parseDeviceManagerError(error, st));
      },
    });
  };

  const showDevice = (device: SignedDevice, { isCurrent }: { isCurrent: boolean }) =>
    appSheet.push({
      content: (
        <DeviceSheet
          device={device}
          isCurrent={isCurrent}
          onClose={appSheet.dismissAll}
          onSignOut={() => revoke(device, { includesThisDevice: isCurrent })}
        />
      ),
    });

  // "All" includes this device, so a success always ends in the local sign-out.
  const askForAll = () =>
    appSheet.push({
      content: (
        <SheetContentWrap
          title={st('device_all_title')}
          content={st('device_all_text')}
          cancelButton={st('button_cancel')}
          onCancel={appSheet.dismissAll}
          confirmButton={st('device_all_confirm')}
          onConfirm={() => revoke('all', { includesThisDevice: true })}
        />
      ),
    });
  return { isRevoking, showDevice, askForAll };
};
