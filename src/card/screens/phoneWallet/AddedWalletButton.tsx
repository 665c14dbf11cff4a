/*
 * Turns a wallet status into one line of text with a check mark, or into nothing if the card is on
 * neither device. The kind of wallet matters only when the card is on the phone alone; the other
 * two texts are the same for both kinds.
 */
import Check from 'lucide-react-native/icons/check';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { WalletStatus } from '@/card/phoneWallet/phoneWallets';
import type { PhoneWallet } from '@/platform/otherApps/phoneWallet';

const phoneTextIds = { apple: 'wallet_added_apple', google: 'wallet_added_google' } as const;

interface Props {
  kind: PhoneWallet['kind'];
  status: WalletStatus;
}

/** Status line, not a button: the card is already in the wallet of the phone, the watch, or both. */
export const AddedWalletButton = ({ kind, status: { isOnPhone, isOnWatch } }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { green } = useTheme();
  const textIdOf = () => {
    if (isOnPhone && isOnWatch) return 'card_wallet_both';
    return isOnPhone ? phoneTextIds[kind] : 'card_wallet_watch';
  };
  // `textIdOf` relies on this check: with both flags false, it would return the text for the
  // watch. The hooks stay above the return because React needs the same ones on every render.
  if (!isOnPhone && !isOnWatch) return null;
  return (
    <View role="status" style={style.row}>
      <Check size={20} color={green} />
      <Text numberOfLines={2} style={style.text}>
        {st(textIdOf())}
      </Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
  text: { flexShrink: 1, ...font.body, textAlign: 'center', color: t.accent },
}));
