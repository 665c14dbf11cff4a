import Copy from 'lucide-react-native/icons/copy';
import { setStringAsync } from 'expo-clipboard';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { toast } from '@/component/toast/toast';
import { checksumAddress } from '../../address';

/** Copies a whole address, of which a row shows a part. */
export const CopyButton = ({ address, label }: { address: string; label: string }) => {
  const st = useStr();
  const { secondary } = useTheme();
  const copy = async () => {
    await setStringAsync(checksumAddress(address));
    toast(st('onchain_address_copied'));
  };
  return (
    <TouchableOpacity aria-label={label} hitSlop={14} onPress={copy}>
      <Copy size={14} color={secondary} />
    </TouchableOpacity>
  );
};
