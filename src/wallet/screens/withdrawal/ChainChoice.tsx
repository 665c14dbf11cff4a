/*
 * Shows a sheet in which the user picks the network for a withdrawal. `chooseChain` pushes the
 * sheet and wraps the caller's `onChoose`, so that a choice also closes it. `ChainChoice` draws
 * the networks as a radio group, with the fee of each open network or a text that it is closed.
 */
import Check from 'lucide-react-native/icons/check';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { appSheet } from '@/component/sheet/appSheet';
import { SingleChooseSheet } from '@/component/sheet/SingleChooseSheet';
import type { WalletCoin } from '@/trade_api/account/walletRecords';

/**
 * `currency` identifies a network here: it is compared with `chosen`, passed to `onChoose` and
 * used as the React key, so it has to be unique within `chains`.
 */
interface Props {
  chains: WalletCoin[];
  chosen: string;
  onChoose: (currency: string) => void;
}

/** The networks on which a coin can leave, and what each costs. */
const ChainChoice = ({ chains, chosen, onChoose }: Props) => {
  // A closed network gets another colour but can still be pressed, so `onChoose` can receive it.
  // An open network whose `fee` is `undefined` shows "--" as its fee.
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  return (
    <SingleChooseSheet
      title={st('withdraw_confirm_network')}
      onClose={appSheet.dismissAll}
      data={
        <View role="radiogroup" aria-label={st('withdraw_confirm_network')}>
          <Text style={style.explained}>{st('withdraw_network_text')}</Text>
          {chains.map(({ currency, protocolDisplay, withdraw_enabled, fee = '--', display_name }) => (
            <TouchableOpacity
              key={currency}
              role="radio"
              aria-checked={currency === chosen}
              onPress={() => onChoose(currency)}
              style={style.chain}
            >
              <View style={style.names}>
                <Text style={[style.name, !withdraw_enabled && style.off]}>{protocolDisplay}</Text>
                <Text style={style.small}>
                  {withdraw_enabled
                    ? st('withdraw_network_fee', { fee, coin: display_name })
                    : st('withdraw_network_closed')}
                </Text>
              </View>
              {currency === chosen && <Check size={20} color={accent} />}
            </TouchableOpacity>
          ))}
        </View>
      }
    />
  );
};

/** Lets the user choose a network. */
export const chooseChain = ({ onChoose, ...props }: Props) =>
  appSheet.push({
    snapPoints: ['70%'],
    content: (
      <ChainChoice
        {...props}
        onChoose={(currency) => {
          // Closes the sheets first, because `onChoose` may open another one, which a later
          // `dismissAll` would close again. The check mark doesn't move on a choice, as `chosen`
          // keeps the value from the call of `chooseChain`.
          appSheet.dismissAll();
          onChoose(currency);
        }}
      />
    ),
  });

/**
 * `off` only sets a colour. It replaces the one from `name` because it comes later in the style
 * array.
 */
const styles = createStyles((t) => ({
  explained: { marginBottom: 8, fontSize: 14, lineHeight: 20, color: t.secondary },
  chain: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12 },
  names: { flex: 1, gap: 2 },
  name: { fontSize: 16, lineHeight: 22, fontWeight: '600', color: t.accent },
  off: { color: t.secondarySub },
  small: { fontSize: 12, lineHeight: 16, color: t.secondary },
}));
