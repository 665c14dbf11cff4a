/*
 * Lists the bots with withdrawable profit, lets the user deselect some, and withdraws the profits
 * of the rest after a confirmation. The group, the selected bots, their total and the liquidation
 * warning are derived again on each render from the loaded rows and two pieces of state, the
 * deselected ids and the chosen tab. The button opens the confirmation, which leads to
 * `withdrawAllProfits`, and its result decides whether the sheet closes. Rows can't be toggled
 * while the requests are being sent.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { WithdrawableProfit } from '@/bot/change/money/fundRequests';
import { kindOf } from '@/bot/kinds/kinds';
import { MainValue } from '@/bot/screens/components/MainValue';
import { Notes } from '@/bot/screens/components/Notes';
import { AlertOb } from '@/component/alert/AlertOb';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { CheckboxIcon } from '@/component/choice/CheckboxIcon';
import { PagedRows } from '@/component/list/PagedRows';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { coinName } from '@/market/pair/coinName';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type WithdrawableBot, useWithdrawableBots } from './useWithdrawableBots';
import { withdrawAllProfits } from './withdrawAllProfits';

const dollar = 'USDT';
/**
 * Rounds down, so that an estimate of 1.239 shows as 1.23 and never as more than the profit is
 * worth.
 */
const inDollars = { precision: 2, rounding: 'floor' } as const;
/**
 * The order is that of the tabs. The tab bar reports an index, which is looked up here again, so
 * both uses must share this list.
 */
const groups = ['ALL', 'SPOT_GRID', 'FUTURE_GRID'] as const;
type Group = (typeof groups)[number];
const groupNames = {
  ALL: 'profit_release_all_every',
  SPOT_GRID: 'word_spot',
  FUTURE_GRID: 'word_futures',
} as const;

/**
 * Takes the group first, so that the result can be passed to `some` and `filter`. A bot whose kind
 * is unknown or has no withdrawal batch only appears under `ALL`.
 */
const belongsTo = (group: Group) => (bot: Pick<WithdrawableProfit, 'orderType'>) =>
  group === 'ALL' || kindOf(bot.orderType)?.profitWithdrawalBatch === group;

/**
 * Typed as a set of plain strings, so that `has` accepts the order type of any bot.
 */
const futuresGridTypes: ReadonlySet<string> = new Set([
  ExchangeOrderType.gridV4Futures,
  // A long and a short grid with shared margin.
  ExchangeOrderType.gridV4FuturesHedgeGrid,
]);
/** Futures grids can be liquidated, except for those that only sell short coins that they hold. */
const canBeLiquidated = ({ orderType, isCoveredByCoins }: WithdrawableBot) =>
  futuresGridTypes.has(orderType) && !isCoveredByCoins;

/** While the leader's share of a copied bot's profit is unknown, the bot can't be selected. */
const isShareKnown = ({ received }: WithdrawableBot) => !Number.isNaN(Number(received));

/** Selects bots to withdraw their profits. All are selected initially, but only those of the visible group are withdrawn. */
const GridProfitReleaseAll = ({ onDone }: { onDone: () => void }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  // Holds what is deselected rather than what is selected, so bots that load later are selected
  // without further work. The ids are kept when the user changes the tab.
  const [deselected, setDeselected] = useState<ReadonlySet<string>>(new Set());
  const [isSending, setSending] = useState(false);
  const [selectedGroup, setGroup] = useState<Group>('ALL');
  const { list, rows: allRows, isLoadingBots } = useWithdrawableBots();
  // `ALL` matches any bot, so the tabs need at least one spot and one futures bot. While the rows
  // are undefined, this is false.
  const hasGroups = groups.every((groupKey) => allRows?.some(belongsTo(groupKey)));
  // The last profit of a group can be withdrawn on another device, which hides the tabs.
  const group = hasGroups ? selectedGroup : 'ALL';
  const rows = allRows?.filter(belongsTo(group));
  // An unknown share takes precedence over the user's choice. Once the share is known, the bot
  // becomes selected unless its id was deselected before.
  const isSelected = (bot: WithdrawableBot) => isShareKnown(bot) && !deselected.has(bot.orderId);
  const selectedBots = (rows ?? []).filter(isSelected);
  // `flatMap` drops missing values, so a shorter list reveals them: 3 selected bots with 2 values
  // give no total, and the sheet shows "--" instead of a sum that is too low.
  const dollarValues = selectedBots.flatMap(({ dollarValue }) => dollarValue ?? []);
  // Undefined if the value of a selected bot is unknown.
  const total = dollarValues.length === selectedBots.length ? SafeDecimal.sum(0, ...dollarValues) : undefined;
  const toggle = (id: string) => {
    // The set is copied because React compares state by reference and would skip the render if the
    // same set were changed in place. `delete` returns false for an id that wasn't in the set,
    // which then has to be added.
    const next = new Set(deselected);
    if (!next.delete(id)) next.add(id);
    setDeselected(next);
  };
  // The profit of a futures grid also serves as margin, so its withdrawal brings the liquidation closer.
  const hasLiquidationRisk = selectedBots.some(canBeLiquidated);
  // The dialog keeps the values of the render in which the button was pressed. If the list changes
  // while it is open, the bots withdrawn are still those that it counted. A part without a value
  // is left out together with its blank line.
  const confirm = () =>
    AlertOb({
      title: st('profit_release_all_button', { count: selectedBots.length }),
      content: [
        total && `≈ ${num(total, { ...inDollars, coin: dollar })}`,
        hasLiquidationRisk && st('profit_release_all_futures'),
      ]
        .filter(Boolean)
        .join('\n\n'),
      okText: st('redeem_grid_profit'),
    }).subscribe((isConfirmed) => {
      if (isConfirmed) void withdraw();
    });
  const withdraw = async () => {
    setSending(true);
    // False means that something can be retried, such as a rejected or failed transfer. The sheet
    // then stays open and the button works again.
    const isFinished = await withdrawAllProfits(selectedBots);
    setSending(false);
    if (isFinished) onDone();
  };
  return (
    <SheetFrame
      title={st('bot_list_release')}
      onClose={onDone}
      actions={[
        {
          text: st('profit_release_all_button', { count: selectedBots.length }),
          onPress: confirm,
          disabled: !selectedBots.length,
          loading: isSending,
        },
      ]}
    >
      {hasGroups && (
        <SliderTopBar
          items={groups.map((groupKey) => ({ title: st(groupNames[groupKey]) }))}
          index={groups.indexOf(group)}
          onSelected={(index) => setGroup(groups[index] ?? 'ALL')}
          style={style.groups}
        />
      )}
      {selectedBots.length > 0 && (
        <MainValue
          title={st('profit_release_all_total')}
          value={total ? num(total, inDollars) : '--'}
          coin={dollar}
          isGain={total?.greaterThan(0)}
        />
      )}
      <Notes
        notes={[
          // Until all bots are loaded, it is unknown which of them have a leader.
          !isLoadingBots &&
            rows?.every(isShareKnown) === false && { text: st('copy_share_not_told'), isWarning: true },
          hasLiquidationRisk && { text: st('profit_release_all_futures'), isWarning: true },
        ]}
      />
      <PagedRows rows={rows} list={list} emptyState={st('arbitrage_no_profit')}>
        {(bot) => (
          <TouchableOpacity
            key={bot.orderId}
            role="checkbox"
            aria-checked={isSelected(bot)}
            disabled={isSending || !isShareKnown(bot)}
            onPress={() => toggle(bot.orderId)}
            style={style.row}
          >
            <CheckboxIcon isOn={isSelected(bot)} />
            <View style={style.name}>
              <Text style={style.pair}>{bot.name}</Text>
              <Text style={style.kind}>{bot.details}</Text>
            </View>
            <View style={style.end}>
              <Text style={style.amount}>
                {num(bot.received, { precision: 8, coin: coinName(bot.coin) })}
              </Text>
              {bot.coin !== dollar && (
                <Text style={style.kind}>{`≈ ${num(bot.dollarValue, { ...inDollars, coin: dollar })}`}</Text>
              )}
            </View>
          </TouchableOpacity>
        )}
      </PagedRows>
    </SheetFrame>
  );
};
export default GridProfitReleaseAll;

/**
 * Defined after the component, which only reads it when it renders, and by then the module has
 * loaded. A long name shrinks so that the amount keeps its place at the end, and digits of equal
 * width keep the amounts of the rows aligned.
 */
const styles = createStyles((t) => ({
  groups: { marginBottom: 16 },
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12 },
  pair: { ...font.body, fontWeight: '600', color: t.accent },
  name: { flexShrink: 1 },
  kind: { ...font.label, color: t.secondary },
  end: { flexGrow: 1, alignItems: 'flex-end' },
  amount: { ...font.body, color: t.increase, fontVariant: ['tabular-nums'] },
}));
