import Clock from 'lucide-react-native/icons/clock';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { NavigationRight } from '@/component/header/NavigationParts';

/** Leads from a page's header to what has been moved before. */
export const TransferHeaderRightIcon = () => (
  <NavigationRight
    icon={<Clock size={20} color={useTheme().accent} />}
    label={useStr()('transfer_records')}
    onPress={() => navigate('TransferRecordPage')}
  />
);
