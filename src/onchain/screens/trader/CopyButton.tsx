/*
 * Renders a small icon button that copies an address in its checksummed form and passes a message
 * for the user along with it.
 */
import Copy from 'lucide-react-native/icons/copy';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { copyText } from '@/component/toast/copyText';
import { checksumAddress } from '@/wallet/address/ethereum';

/** Copies a full address. Most views display it shortened. */
export const CopyButton = ({ address, label }: { address: string; label: string }) => {
  const st = useStr();
  const { secondary } = useTheme();
  const copy = () => copyText(checksumAddress(address), st('onchain_address_copied'));
  // The icon is only 14 wide, but `hitSlop` adds 14 on each side, which makes 42 to tap.
  return (
    <TouchableOpacity aria-label={label} hitSlop={14} onPress={copy}>
      <Copy size={14} color={secondary} />
    </TouchableOpacity>
  );
};
