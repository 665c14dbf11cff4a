import { setStringAsync } from 'expo-clipboard';
import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { showErrorToast, toast } from '@/component/toast/toast';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { canOpenUrl } from '@/platform/otherApps/openUrl';

/** Contact address for companies. Without it, the build hides the option. */
export const institutionEmail = process.env.EXPO_PUBLIC_INSTITUTION_EMAIL ?? '';

export const copyInstitutionEmail = async () => {
  await setStringAsync(institutionEmail);
  toast($st('copy_success'));
};

// "Insitution" is misspelled in the file's actual name.
const formsPath = '/statics/common/kyb/Velkor Insitution Onboarding Bundle ver1.0.zip';

/** Opens the download of the application forms. */
export const downloadInstitutionForms = async () => {
  const url = encodeURI(getHostConfig().CONFIG_HOST + formsPath);
  try {
    if (await canOpenUrl(url)) navigate('link', { url });
  } catch (error) {
    showErrorToast(error);
  }
};
