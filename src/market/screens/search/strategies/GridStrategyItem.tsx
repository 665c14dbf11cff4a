/*
 * Draws one suggested grid bot: the pair, tags for the kind of bot, an optional stock name and the
 * estimated return. The data comes ready from `parseAiStrategyResponse`, and a press hands the
 * same strategy back to the parent. The row keeps no state of its own.
 */
import { memo } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { displayCoinsOf } from '@/market/views/pair/displayCoinsOf';
import { PairName } from '@/market/views/pair/PairName';
import { SymbolTag } from '@/market/views/pair/SymbolTag';
import { rateFormat } from '@/network/number/moneyFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { GridStrategy } from './aiStrategies';

interface Props {
  /**
   * `memo` compares props by identity, so the row is skipped only while the list passes the same
   * strategy object.
   */
  item: GridStrategy;
  /** Name of the stock, for tokens of stocks. */
  subTitle?: string;
  /**
   * Should be a stable function: a new one in each render of the list would make `memo` useless.
   */
  onPress: (strategy: GridStrategy) => void;
}

/** Row of a suggested grid bot with its annual return. */
export const GridStrategyItem = memo(({ item, subTitle, onPress }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  // The bot's type decides, not the type of the pair, so a leveraged token with a spot bot is
  // tagged as spot grid.
  const kind = item.botType === 'spot' ? 'word_spot_grid' : 'word_futures_grid';
  // `totalApr` is a decimal string in percent, and dividing by 100 makes it a fraction again for
  // the format: "12.34" becomes 0.1234. With "0", the whole block of figures is left out.
  return (
    <TouchableOpacity onPress={() => onPress(item)} style={style.row}>
      <View style={style.names}>
        <View style={style.name}>
          <PairName {...displayCoinsOf(item.symbol)} />
          <SymbolTag text={st(kind)} />
          {SymbolUtils.isFuturesCMSymbol(item.symbol) && <SymbolTag text={st('symbol.perp.coin.display')} />}
        </View>
        {subTitle !== undefined && subTitle !== '' && (
          <Text numberOfLines={1} style={style.secondaryText}>
            {subTitle}
          </Text>
        )}
      </View>
      {/* 0 also stands for an estimated loss. */}
      {Number(item.totalApr) > 0 && (
        <View style={style.figures}>
          <Text style={style.rate}>{num(new SafeDecimal(item.totalApr).div(100), rateFormat)}</Text>
          <Text style={style.secondaryText}>{st('search_grid_estimate')}</Text>
        </View>
      )}
    </TouchableOpacity>
  );
});

/**
 * The row's height is fixed, so a long stock name is cut to one line instead of making the row
 * taller.
 */
const styles = createStyles((t) => ({
  row: { height: 56, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  names: { flex: 1, gap: 2 },
  name: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  secondaryText: { ...font.tag, color: t.secondary },
  figures: { alignItems: 'flex-end', gap: 2 },
  rate: {
    ...font.large,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: t.increase,
  },
}));
