import Building from 'lucide-react-native/icons/building-2';
import { useStr } from '@/base/texts/translate';
import { FramedLink } from '@/component/row/FramedLink';
import { appSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';
import { report } from '@/network/report/analytics';
import { institutionEmail } from './institution';

/** Explains how companies open an account. */
const showInstitutionSheet = () => {
  report('new_sign_up_click', { click_btn: 'Institution' });
  appSheet.push({
    content: lazySheet(() => import('./InstitutionSheet'), { onClose: appSheet.dismissAll }),
  });
};

/** Link for companies, whose accounts are opened by email. */
export const InstitutionEntry = () => {
  const st = useStr();
  // Builds without this setting hide the link.
  if (!institutionEmail) return null;
  return (
    <FramedLink
      icon={Building}
      title={st('institution_title')}
      text={st('institution_text')}
      onPress={showInstitutionSheet}
    />
  );
};
