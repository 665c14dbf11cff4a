/*
 * Shows a trader's avatar, name and tag above a line of the caller's choice, all within one touch
 * area that opens the trader's page. The address is passed separately from `trader`, since both
 * the name and the link are made from the two together.
 */
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import type { WalletOwner } from '@/onchain/records/traders';
import { openTrader, useTraderName } from '@/onchain/trader/traderName';
import { TraderAvatar } from './TraderAvatar';
import { WalletTagsGroupView } from './WalletTagsGroupView';

interface Props {
  wallet_address: string;
  trader: WalletOwner;
  /** Text below the name. */
  detail: string;
}

/** Name and avatar of a trader, with a link to their page. */
export const TraderHeader = ({ wallet_address, trader, detail }: Props) => {
  const style = useStyle(styles);
  // The hook returns a function, which is called right away with this trader.
  const name = useTraderName()(wallet_address, trader);
  return (
    <TouchableOpacity onPress={() => openTrader(wallet_address, trader)} style={style.header}>
      <TraderAvatar trader={trader} size={40} />
      <View style={style.words}>
        <View style={style.line}>
          <Text numberOfLines={1} style={style.name}>
            {name}
          </Text>
          <WalletTagsGroupView
            // Without profit and followers, as space is limited.
            trader={{ tag: trader.tag }}
          />
        </View>
        <Text numberOfLines={1} style={style.detail}>
          {detail}
        </Text>
      </View>
    </TouchableOpacity>
  );
};

/**
 * `header` takes the width left by its siblings, such as the buttons in `WalletDegenCard`. Within
 * it, `words` has a bounded width, without which the texts couldn't be truncated, and `name`
 * shrinks so that a long one leaves room for the tag.
 */
const styles = createStyles((t) => ({
  header: { flex: 1, minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { flex: 1, gap: 2 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  name: { flexShrink: 1, ...font.body, fontWeight: '600', color: t.accent },
  detail: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
