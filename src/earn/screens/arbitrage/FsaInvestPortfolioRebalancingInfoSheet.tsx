/*
 * Loads one rebalancing of a portfolio and shows it in a sheet, with its date and a table of each
 * product's weight before and after. As long as there is no data, a loading or error view takes
 * the place of this content, while the title and the button stay. The sheet loads by its props
 * alone and leaves closing to its owner.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { showExplanation } from '@/component/alert/showExplanation';
import { LinkButton } from '@/component/form/LinkButton';
import { ForwardArrow } from '@/component/icon/arrows';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { rebalancingAt } from '@/earn/products/marketHistory';
import type { Rebalancing } from '@/earn/terms';
import { percentText } from '@/earn/views/percentText';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useQuery } from '@/network/query/useQuery';

interface Props {
  productId: string;
  /** Shows the last rebalancing before this time, in milliseconds. */
  time: number;
  /** Whether the portfolio also earns staking rewards. */
  hasStaking: boolean;
  /**
   * Called by the frame's own closing and by the button at the bottom. The sheet has no open
   * state, so the owner must remove it here.
   */
  onDone: () => void;
}

/**
 * Gets the whole rebalancing spread into its props, but uses only `records`. The header repeats
 * the cells of a row, including an empty one in place of the arrow, since otherwise its last title
 * would not stand above the last column. Rows are keyed by `product_id`, so a product may occur
 * only once in a rebalancing.
 */
const Table = ({ records }: Rebalancing) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  return (
    <View>
      <View style={style.row}>
        <Text style={[style.words, style.quiet]}>{st('trade_product')}</Text>
        <Text style={[style.share, style.quiet]}>{st('earn_rebalancing_before')}</Text>
        <View style={style.arrow} />
        <Text style={[style.share, style.quiet]}>{st('earn_rebalancing_after')}</Text>
      </View>
      {records.map(({ product_id, product_name, weight_before, weight_after, latest_funding_rate: rate }) => (
        <View key={product_id} style={style.row}>
          <View style={style.words}>
            <Text style={style.name}>{product_name}</Text>
            <Text style={style.quiet}>
              {st('earn_rebalancing_rate', { rate: percentText(rate, num, 4) })}
            </Text>
          </View>
          <Text style={style.share}>{percentText(weight_before, num)}</Text>
          <View style={style.arrow}>
            <ForwardArrow size={12} color={style.quiet.color} />
          </View>
          <Text style={style.share}>{percentText(weight_after, num)}</Text>
        </View>
      ))}
    </View>
  );
};

/** Shows how a portfolio was rebalanced towards the best funding rates. */
export default function FsaInvestPortfolioRebalancingInfoSheet({
  productId,
  time,
  hasStaking,
  onDone,
}: Props) {
  const st = useStr();
  const style = useStyle(styles);
  // Formats the time of the loaded rebalancing, not the `time` prop, which is just the upper limit
  // of the search and can be much later.
  const { year_minute: date } = useDateFormatter();
  const rebalancingQuery = useQuery(rebalancingAt(productId, time));
  // The data is checked before the state of the query, so once there is a rebalancing to show, it
  // is displayed whatever else the query reports.
  const { data } = rebalancingQuery;
  return (
    <SheetFrame
      title={st('fsa_check_invest_portfolio_rebalancing')}
      onClose={onDone}
      actions={[{ text: st('got_it_title'), onPress: onDone }]}
    >
      {data ? (
        <View style={style.matter}>
          <HorizontalTips text={st('earn_rebalancing_warning')} />
          <Text style={style.text}>{date(data.timestamp)}</Text>
          <Table {...data} />
          {hasStaking && (
            <LinkButton
              text={st('earn_staking_rewards_what')}
              onPress={() =>
                showExplanation({
                  title: st('earn_portfolio_staking_rewards'),
                  content: st('earn_staking_rewards_text'),
                })
              }
            />
          )}
        </View>
      ) : (
        <PageLoadingOrError query={rebalancingQuery} />
      )}
    </SheetFrame>
  );
}

/**
 * Columns line up because header and rows share these fixed widths: two shares of 72, an arrow of
 * 12 and three gaps of 8 take 180, and `words` gets the rest. Change a width here, not in a single
 * row. In the header `quiet` comes after `share`, so it replaces font and color but keeps the
 * width and the alignment.
 */
const styles = createStyles((t) => ({
  matter: { gap: 12 },
  text: { ...font.body, color: t.accentSub },
  row: { minHeight: 40, flexDirection: 'row', alignItems: 'center', gap: 8 },
  words: { flex: 1 },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  share: {
    width: 72,
    textAlign: 'right',
    ...font.body,
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  quiet: { ...font.label, fontWeight: '400', color: t.secondary },
  arrow: { width: 12 },
}));
