import { View } from 'react-native';
import { navigate, navigateTo } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { openBotTab } from '@/bot/list/openBotTab';
import { StaleNotice } from '@/component/list/StaleNotice';
import { SettingItem } from '@/component/row/SettingItem';
import { MainGroupTypeEnum } from '@/wallet/balances/balanceRecords';
import { type OpenItems, useMoveUSOrderCountInfo } from './openItems';

/** Opens the list of earn products, which links to their pages. */
const openProducts = () => navigate('BalanceGroupPage', { type: MainGroupTypeEnum.lending });

/** Name and page of each category. Arbitrages are listed with the earn products. */
const kinds: [keyof OpenItems, PlainMessageId, () => void][] = [
  ['botCount', 'word_bots', () => openBotTab('botOrderList')],
  [
    'manualCount',
    'move_open_orders',
    () =>
      navigateTo('TRADE_MANUAL', {
        screen: 'manual',
        params: { initSubTab: 'limitMarket', pairs: 'all' },
      }),
  ],
  [
    'futuresCount',
    'word_futures',
    () => navigateTo('TRADE_MANUAL', { screen: 'futures_perp', params: { scrollToPosition: 'positions' } }),
  ],
  ['lendingCount', 'move_open_savings', openProducts],
  ['fsaCount', 'word_arbitrage', openProducts],
  ['structureCount', 'move_open_structured', openProducts],
];

/** Number of bots, orders and products that must end before the account can move, by category and with links to end them. */
export const OpenItemsList = () => {
  const st = useStr();
  const num = useNum();
  const { counts, hasFailed, retry } = useMoveUSOrderCountInfo();
  return (
    <View>
      {hasFailed && <StaleNotice text={st('move_open_failed')} onRetry={retry} />}
      {kinds.map(([kind, name, open]) => {
        const count = counts?.[kind];
        return (
          <SettingItem
            key={kind}
            title={st(name)}
            value={count === 0 ? undefined : num(count)}
            // Shows a check mark instead of the number.
            isOn={count === 0}
            onPress={open}
          />
        );
      })}
    </View>
  );
};
