/*
 * Shows a shortened contract address that copies the full one when pressed. The accessibility
 * label also receives the full address.
 */
import { setStringAsync } from 'expo-clipboard';
import Copy from 'lucide-react-native/icons/copy';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { toast } from '@/component/toast/toast';

/** A coin's contract, to be copied: nobody reads one aloud. */
export const ContractAddress = ({ address }: { address: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary: color } = useTheme();
  // The toast waits for the clipboard's promise, so that it doesn't announce a copy too early.
  const copy = () => setStringAsync(address).then(() => toast(st('coin_market_copied')));
  // The text keeps 8 characters from each end: an address of 42 characters becomes 17 with the
  // ellipsis. If even that is too wide, `ellipsizeMode` cuts the middle, so both ends stay
  // readable.
  return (
    <TouchableOpacity
      aria-label={st('coin_market_copy_contract', { address })}
      onPress={() => void copy()}
      style={style.row}
    >
      <Text numberOfLines={1} ellipsizeMode="middle" style={style.text}>
        {`${address.slice(0, 8)}…${address.slice(-8)}`}
      </Text>
      <Copy size={16} color={color} />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  row: { minHeight: 44, flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 8 },
  text: { flexShrink: 1, fontSize: 14, lineHeight: 20, color: t.accent },
}));
