import Clock from 'lucide-react-native/icons/clock';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

/** Leads from a page's header to what has been moved before. */
export const TransferHeaderRightIcon = () => (
  <TouchableOpacity
    aria-label={useStr()('transfer_records')}
    hitSlop={20}
    onPress={() => navigate('TransferRecordPage')}
    style={{ alignSelf: 'flex-end', marginEnd: 18 }}
  >
    <Clock size={20} color={useTheme().accent} />
  </TouchableOpacity>
);
