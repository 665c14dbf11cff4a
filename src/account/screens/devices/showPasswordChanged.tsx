import { firstValueFrom, lastValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { presentInDialog } from '@/component/alert/presenters';
import { alertWithChoices, showDialog } from '@/component/alert/showQuestion';
import { UncontrolledCheckbox } from '@/component/choice/UncontrolledCheckbox';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { toast } from '@/component/toast/toast';
import { queries } from '@/network/query/queries';
import { parseDeviceManagerError, querySignedList, revokeSignedDevice } from './signedDeviceRequests';
import { signedDevices } from './useSignedDevices';

const signOutOtherDevices = async () => {
  ProgressHud.show();
  try {
    const { logged_device: otherDevices } = await firstValueFrom(querySignedList());
    const requests = otherDevices.map((device) => lastValueFrom(revokeSignedDevice(device)));
    // Wait for all requests before an error of one of them is shown.
    await Promise.allSettled(requests);
    await Promise.all(requests);
    toast($st('device_others_signed_out'));
  } catch (error) {
    toast(parseDeviceManagerError(error, $st));
  } finally {
    ProgressHud.dismiss();
    void queries.refresh(signedDevices.key);
  }
};

/**
 * Confirms that the password has changed. As the server doesn't end the sign-ins of other devices, the user is asked whether to do
 * so, with yes as the default. The caller has started to load `signedDevices`, so that the confirmation appears immediately.
 */
export const showPasswordChanged = () => {
  // Without the list, there may be other devices.
  if (queries.read(signedDevices)?.logged_device.length === 0) {
    toast($st('change_password_done'));
    return;
  }
  let mustSignOutOthers = true;
  const finish = () => {
    if (mustSignOutOthers) void signOutOtherDevices();
  };
  const children = (
    <UncontrolledCheckbox
      isInitiallyChecked
      label={$st('device_others_sign_out')}
      onChange={(isChecked) => {
        mustSignOutOthers = isChecked;
      }}
    />
  );
  showDialog(
    presentInDialog,
    alertWithChoices({ title: $st('change_password_done'), children }, [
      { name: $st('word_done'), answer: finish },
    ]),
    { answerIfClosed: finish },
  );
};
