/*
 * Shows which contract a token has, as a pressable address that copies itself, or the token's name
 * as plain text for ETH. TokenHeader uses the short form, and TokenInformation the whole address.
 */
import Copy from 'lucide-react-native/icons/copy';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { copyText } from '@/component/toast/copyText';
import { AddressUtils } from '@/onchain/address';
import { ETH_ADDRESS } from '@/onchain/records/tokens';
import { checksumAddress } from '@/wallet/address/ethereum';

interface Props {
  token_address: string;
  /** Shown for ETH, which has no contract. */
  name: string;
  /** Shows the whole address. */
  isFull?: boolean;
}

/** Contract of a token, with a button to copy it. */
export const ContractLine = ({ token_address, name, isFull = false }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // Exact string comparison, so ETH has to arrive in the same spelling as the constant. The hooks
  // stay above this return, because React needs them to run in the same order on each render.
  if (token_address === ETH_ADDRESS)
    return (
      <Text numberOfLines={1} style={style.text}>
        {name}
      </Text>
    );
  // Converted once, so that the shown and the copied address have the same letter case. A press
  // copies the whole address even while the short form is displayed.
  const address = checksumAddress(token_address);
  return (
    <TouchableOpacity
      aria-label={st('onchain_token_copy_contract')}
      hitSlop={{ top: 14, bottom: 14, left: 8, right: 8 }}
      onPress={() => copyText(address, st('onchain_token_contract_copied'))}
      style={style.line}
    >
      <Text style={style.text}>{isFull ? address : AddressUtils.toDisplayString(address)}</Text>
      <Copy size={12} color={secondary} />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  line: { alignSelf: 'flex-start', flexDirection: 'row', alignItems: 'center', gap: 4 },
  text: { flexShrink: 1, ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
