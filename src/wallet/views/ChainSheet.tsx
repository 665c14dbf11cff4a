import Check from 'lucide-react-native/icons/check';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { appSheet } from '@/component/sheet/appSheet';
import { SingleChooseSheet } from '@/component/sheet/SingleChooseSheet';
import type { ChainCoin } from '@/wallet/coins/chainCoin';

interface Props {
  title: string;
  /** Explains the risk of a wrong choice, if there is one. */
  text?: string;
  /** The coin on each of its chains. */
  chains: ChainCoin[];
  /** `currency` of the selected chain, such as "USDT_TRC20". */
  chosen?: string;
  /** Whether deposits or withdrawals are currently possible on the chain. The others are greyed out, but can be selected. */
  isOpen: (chain: ChainCoin) => boolean;
  /** Text below the name of a chain. */
  noteOf: (chain: ChainCoin) => string;
  onChoose: (currency: string) => void;
}

/** Selects a chain of a coin, and closes the sheet. */
export const ChainSheet = ({ title, text, chains, chosen, isOpen, noteOf, onChoose }: Props) => {
  const style = useStyle(styles);
  const { accent } = useTheme();
  const choose = (currency: string) => {
    onChoose(currency);
    appSheet.dismissAll();
  };
  return (
    <SingleChooseSheet
      title={title}
      onClose={appSheet.dismissAll}
      data={
        <View role="radiogroup" aria-label={title}>
          {text !== undefined && <Text style={style.text}>{text}</Text>}
          {chains.map((chain) => (
            <TouchableOpacity
              key={chain.currency}
              role="radio"
              aria-checked={chain.currency === chosen}
              onPress={() => choose(chain.currency)}
              style={style.chain}
            >
              <View style={style.names}>
                <Text style={[style.name, !isOpen(chain) && style.closed]}>{chain.protocolDisplay}</Text>
                <Text style={style.note}>{noteOf(chain)}</Text>
              </View>
              {chain.currency === chosen && <Check size={20} color={accent} />}
            </TouchableOpacity>
          ))}
        </View>
      }
    />
  );
};

const styles = createStyles((t) => ({
  text: { marginBottom: 8, ...font.body, color: t.secondary },
  chain: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12 },
  names: { flex: 1, gap: 2, alignItems: 'flex-start' },
  name: { ...font.large, fontWeight: '600', color: t.accent },
  closed: { color: t.secondary },
  note: { ...font.label, color: t.secondary },
}));
