import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { receivedProfit } from '@/bot/copy/receivedProfit';
import { useBotWithProfit } from '@/bot/live/botsWithProfit';
import { botActionsFor } from '@/bot/screens/change/actions/botActionsFor';
import type { FuturesGridFormProps } from '@/bot/screens/change/futuresGridSheet';
import { MainValue } from '@/bot/screens/components/MainValue';
import { Notes } from '@/bot/screens/components/Notes';
import { VerticalStack } from '@/bot/screens/components/VerticalStack';
import { LinkRow } from '@/component/row/LinkRow';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { coinName } from '@/market/pair/coinName';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { lockedShares } from './lockedShares';

/** Rounds a profit down to 8 decimals. */
export const formatProfit = (profit?: Numeric): string =>
  profit === undefined ? '0' : new SafeDecimal(profit).toDecimalPlaces(8, SafeDecimal.ROUND_FLOOR).toFixed();

/** Explains a part of a futures grid's profit: its grid profit, or the unrealized profit of its position. */
const ProfitInfo = ({ order, onDone, about }: FuturesGridFormProps & { about: 'grid' | 'position' }) => {
  const st = useStr();
  const num = useNum();
  const grid = useBotWithProfit(order.id)?.exchangeGridV4FuturesOrder;
  const coin = coinName(order.quote);
  // The profit is unknown without a price.
  const isKnown = Boolean(grid?.latestPrice);
  const moneyText = (profit?: Numeric) =>
    isKnown ? num(formatProfit(profit), { sign: 'always', coin }) : undefined;
  const isGridProfit = about === 'grid';
  const figureTitle = st(isGridProfit ? 'bot_card_grid_profit' : 'bot_card_floating');
  const profit = isGridProfit ? grid?.gridProfit : grid?.unRealizedProfit;
  // Undefined if the profit can't be withdrawn, such as for copies and grids paid for by a bonus.
  const payOut = isGridProfit ? botActionsFor(order).find(({ key }) => key === 'payOut') : undefined;
  // `receivedProfit` is the user's part, without that of others, such as the leader of a copied grid.
  const withdrawnProfitRows = () => {
    const userRow = {
      title: st('profit_release_released_profit'),
      value: moneyText(grid && receivedProfit(order, grid.profitWithdrawn)),
    };
    if (!grid?.locked_order) return [userRow];
    // The coins of a locked grid can't be withdrawn before a set date. Its profit can, but a charity and the exchange get a part.
    const [, charityShare, exchangeShare] = lockedShares(formatProfit(grid.profitWithdrawn));
    return [
      userRow,
      { title: st(charityShare.title), value: num(charityShare.share, { coin }) },
      { title: st(exchangeShare.title), value: num(exchangeShare.share, { coin }) },
    ];
  };
  return (
    <SheetFrame
      title={figureTitle}
      onClose={onDone}
      actions={
        payOut
          ? [
              {
                text: payOut.title,
                onPress: () => {
                  onDone();
                  payOut.run(order);
                },
              },
            ]
          : [{ text: st('got_it_title'), onPress: onDone }]
      }
    >
      <VerticalStack>
        <MainValue
          title={figureTitle}
          value={isKnown ? num(formatProfit(profit), { sign: 'always' }) : '--'}
          coin={coin}
        />
        <ParamsList
          data={[
            { title: st('bot_card_total'), value: moneyText(grid?.totalProfit) },
            ...(isGridProfit
              ? [
                  ...withdrawnProfitRows(),
                  {
                    title: st('profit_info_reinvested'),
                    value: moneyText(grid && receivedProfit(order, grid.profitReinvest)),
                  },
                ]
              : [{ title: st('bot_card_grid_profit'), value: moneyText(grid?.gridProfit) }]),
            // Profit or loss of parts of the position that the user has closed.
            ...(grid?.profit_reduce
              ? [{ title: st('bot_records_reduced'), value: moneyText(grid.profit_reduce) }]
              : []),
          ]}
        />
        <Notes notes={[{ text: st(isGridProfit ? 'profit_info_grid_text' : 'bot_card_floating_text') }]} />
        <LinkRow
          text={st('fund_records_title')}
          onPress={() => {
            onDone();
            navigate('GridFuturesFundRecordPage', { order, screen: isGridProfit ? 'Profit' : 'Position' });
          }}
        />
      </VerticalStack>
    </SheetFrame>
  );
};
export default ProfitInfo;
