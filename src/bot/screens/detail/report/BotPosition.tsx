/*
 * Shows the open position of a bot with its profit, its prices and a button for closing it by
 * hand. `BotPosition` asks `useBotPosition` for the data and hands an existing position to
 * `Position`, which adds the latest price from the market. Without a position, it keeps the same
 * heading and shows a text, a loading bar or a row for trying again, which calls `refetch` of the
 * same hook.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { amountFigure, priceFigure, unknownText } from '@/bot/card/figureTexts';
import { canBeChanged } from '@/bot/card/pageOfBot';
import type { TabProps } from '@/bot/detail/BotDetail';
import { type OpenPosition, positionProfitOf } from '@/bot/detail/openPosition';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { CardFigures } from '@/bot/screens/card/CardFigures';
import { CardTotalProfit } from '@/bot/screens/card/CardTotalProfit';
import { showClosePosition } from '@/bot/screens/change/openers';
import { VButton } from '@/component/button/VButton';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { TagView } from '@/component/text/TagView';
import { useLatestPrice } from '@/market/ticker/latestPrice';
import { useBotPosition } from './useBotPosition';

/**
 * As a component of its own, it can call `useLatestPrice` with a position that surely exists.
 * Within `BotPosition`, that hook would have to run before the check for a missing position,
 * because React needs the same hooks in each render.
 */
const Position = ({ bot, position }: { bot: ExchangeOrder; position: OpenPosition }) => {
  const num = useNum();
  const st = useStr();
  const style = useStyle(styles);
  // `amount` is signed: -2 is a short position, whose figure shows 2 because of `Math.abs`, while
  // the tag tells the direction. `leverage`, `margin` and `liquidation` are optional. They are
  // compared with `undefined`, so only a missing value leaves out its tags or figure, not a 0.
  const { amount, average, leverage, margin, liquidation, quote } = position;
  const latest = useLatestPrice(position);
  // Only perpetuals have short positions and a leverage, so the tags for both are left out for spot positions.
  const isShort = amount < 0;
  // A position can be visible without the button, such as while the bot is canceling, as
  // `canBeChanged` decides separately. `seen` passes on the position as it was displayed when the
  // button was pressed.
  return (
    <>
      <View style={style.header}>
        <View style={style.names}>
          <Text style={style.title} role="heading">
            {st('bot_detail_position')}
          </Text>
          {leverage !== undefined && (
            <>
              <TagView style={isShort ? style.fall : style.rise}>
                {st(isShort ? 'bot_card_short' : 'bot_card_long')}
              </TagView>
              <TagView>{`${num(leverage, { precision: 2, rounding: 'half_up' })}x`}</TagView>
            </>
          )}
        </View>
        <CardTotalProfit {...positionProfitOf(position)} />
      </View>
      <CardFigures
        figures={[
          amountFigure(st('word_position'), Math.abs(amount), position.base),
          priceFigure(st('order_average_cost'), average, position),
          // 0 is displayed as "--".
          priceFigure(st('bot_card_price'), Number(latest ?? 0), position),
          ...(margin === undefined ? [] : [amountFigure(st('fund_records_margin'), margin, quote)]),
          ...(liquidation === undefined
            ? []
            : [priceFigure(st('bot_card_liquidation'), liquidation, position)]),
        ]}
      />
      {canBeChanged(bot) && (
        <VButton text={st('bot_close_position')} onPress={() => showClosePosition(bot, { seen: position })} />
      )}
    </>
  );
};

/** Position that a bot holds until its signal reverses, with a button to close it earlier. */
export const BotPosition = ({ bot, isVisible }: TabProps) => {
  const st = useStr();
  const style = useStyle(styles);
  // An undefined `position` only means that the bot has none if `isKnown` is true. Otherwise, its records are incomplete.
  const { position, isKnown, isLoading, error, refetch } = useBotPosition(bot, { isVisible });
  // Comes before the checks of `isLoading` and `error`, so that a position that is already there
  // stays on the screen even if the hook reports one of them as well.
  if (position)
    return (
      <View style={style.position}>
        <Position bot={bot} position={position} />
      </View>
    );
  // The text needs both `isLoading` and `error` to be unset, so "no position" can't appear before
  // there is an answer. The loading bar and the retry row have conditions of their own and don't
  // exclude each other.
  return (
    <View style={style.position}>
      <Text style={style.title} role="heading">
        {st('bot_detail_position')}
      </Text>
      {!isLoading && !error && (
        <Text style={style.text}>{isKnown ? st('bot_detail_no_position') : unknownText}</Text>
      )}
      {isLoading && <View role="status" aria-label={st('common_loading')} style={style.skeleton} />}
      {Boolean(error) && <InlineRetry showImage={false} error={error} onRetry={refetch} />}
    </View>
  );
};

const styles = createStyles((t) => ({
  position: { gap: 12 },
  header: { flexDirection: 'row', alignItems: 'flex-start', justifyContent: 'space-between', gap: 8 },
  names: { flexShrink: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 4 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  text: { ...font.body, color: t.secondary },
  skeleton: {
    width: '60%',
    height: 12,
    marginVertical: 4,
    borderRadius: corner.tag,
    backgroundColor: t.fill,
  },
  rise: { color: t.increase },
  fall: { color: t.decrease },
}));
