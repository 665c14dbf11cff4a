/*
 * Shows suggested traders side by side, each with avatar, name and gain in percent. A tap opens
 * the trader's page. Without traders nothing is rendered, not even the title.
 */
import { ScrollView, Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import type { Trader } from '@/onchain/records/traders';
import { openTrader, useTraderName } from '@/onchain/trader/traderName';
import { Change } from '@/onchain/views/Change';
import { TraderAvatar } from '@/onchain/views/trader/TraderAvatar';
import { SearchTitle } from './SearchTitle';

const RecommendWalletItem = ({ kol }: { kol: Trader }) => {
  const style = useStyle(styles);
  // `useTraderName` is a hook that returns a function. Each item is its own component, so the hook
  // runs once per item instead of inside a loop.
  const name = useTraderName()(kol.wallet_address, kol);
  return (
    <TouchableOpacity onPress={() => openTrader(kol.wallet_address, kol)} style={style.item}>
      <TraderAvatar trader={kol} size={48} />
      <View style={style.words}>
        <Text numberOfLines={1} style={style.name}>
          {name}
        </Text>
        <Change percent={kol.pnl_percent} style={style.gain} />
      </View>
    </TouchableOpacity>
  );
};

/** Popular traders ("KOLs") in a horizontal list. */
export const SearchRecommendWallet = ({ kols }: { kols: readonly Trader[] }) => {
  const st = useStr();
  const style = useStyle(styles);
  // Has to stay below the hooks, as their number must not change when the traders arrive.
  if (!kols.length) return null;
  // With `handled`, a tap on a trader works while the keyboard is open. Otherwise the first tap
  // would only close the keyboard.
  return (
    <View>
      <SearchTitle>{st('trade_wallet_search_kol')}</SearchTitle>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={style.row}
      >
        {kols.map((kol) => (
          <RecommendWalletItem key={kol.wallet_address} kol={kol} />
        ))}
      </ScrollView>
    </View>
  );
};

/**
 * The fixed item width makes long names end in an ellipsis instead of widening their item.
 */
const styles = createStyles((t) => ({
  row: { paddingHorizontal: 8 },
  item: { width: 88, alignItems: 'center', gap: 8, paddingVertical: 8, paddingHorizontal: 4 },
  words: { width: '100%' },
  name: { ...font.label, textAlign: 'center', color: t.accent },
  gain: { textAlign: 'center' },
}));
