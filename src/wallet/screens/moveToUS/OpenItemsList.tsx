import { View } from 'react-native';
import { navigate, navigateTo } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { openBotTab } from '@/bot/list/openBotTab';
import { StaleNotice } from '@/component/list/StaleNotice';
import { SettingItem } from '@/component/row/SettingItem';
import { MainGroupTypeEnum } from '@/wallet/balances/balanceRecords';
import { type OpenItems, useMoveUSOrderCountInfo } from '@/wallet/moveToUS/openItems';

/** Each of them leads on to its own page there. */
const openProducts = () => navigate('BalanceGroupPage', { type: MainGroupTypeEnum.lending });

/** What each kind is called, and where its user ends it. */
const kinds: [keyof OpenItems, PlainMessageId, () => void][] = [
  ['botCount', 'word_bots', () => openBotTab('botOrderList')],
  ['manualCount', 'move_open_orders', () => navigateTo('TRADE_MANUAL', { screen: 'manual' })],
  ['lendingCount', 'move_open_savings', openProducts],
  ['fsaCount', 'word_arbitrage', openProducts],
  ['structureCount', 'move_open_structured', openProducts],
];

/** A list to tick off: what still runs, and the way to its end. */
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
            value={count === undefined ? '--' : count > 0 ? num(count) : undefined}
            isOn={count === 0}
            onPress={open}
          />
        );
      })}
    </View>
  );
};
