/*
 * A header button that leads to customer service, by a `mailto:` link if `Constants.isDunra` is
 * set and by the support page otherwise.
 */
import Headphones from 'lucide-react-native/icons/headphones';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { Constants } from '@/platform/constants';
import { NavigationRight } from '@/component/header/NavigationParts';

/** The sister edition helps by e-mail. */
const openSupport = () => {
  // Flag and address are read at each press, not when the module loads.
  if (Constants.isDunra) navigate('link', { url: `mailto:${Constants.getCustomerServiceEmail()}` });
  else navigate('SupportPage');
};

/** For a page's header. */
export const SupportButton = () => {
  const st = useStr();
  const { accent } = useTheme();
  return (
    <NavigationRight
      icon={<Headphones size={20} color={accent} />}
      label={st('dw_warning_contact')}
      onPress={openSupport}
    />
  );
};
