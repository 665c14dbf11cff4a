import { setStringAsync } from 'expo-clipboard';
import { navigate } from '@/app/base/route/navigation';
import { $st } from '@/app/base/texts/translate';
import { formatterToString } from '@/component/link/formatterToString';
import type { AppSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';
import { toast } from '@/component/toast/toast';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { report } from '@/network/report/analytics';
import { canOpenUrl } from '@/platform/openUrl';

/** Where companies write to for an account. A build without the address does not offer them one. */
export const institutionEmail = process.env.EXPO_PUBLIC_INSTITUTION_EMAIL ?? '';

export const copyInstitutionEmail = async () => {
  await setStringAsync(institutionEmail);
  toast($st('copy_success'));
};

const bundle = '/statics/common/kyb/Velkor Insitution Onboarding Bundle ver1.0.zip';

/** The forms that a company fills in. */
export const downloadInstitutionForms = async () => {
  const url = encodeURI(getHostConfig().CONFIG_HOST + bundle);
  try {
    if (await canOpenUrl(url)) navigate('link', { url });
  } catch (error) {
    toast(formatterToString(error));
  }
};

/** Tells a company how it gets an account. */
export const showInstitutionSheet = (sheet: AppSheet) => {
  report('new_sign_up_click', { click_btn: 'Institution' });
  sheet.push({
    snapPoints: ['80%'],
    content: lazySheet(() => import('./InstitutionSheet'), { onClose: sheet.dismissAll }),
  });
};
