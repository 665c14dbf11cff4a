/*
 * Shows a tip with the number of running stop-limit orders, as long as there are some and the
 * local storage has no mark that the user went to see them. Its button sets that mark and opens
 * their place.
 */
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { goToStopLimit } from '@/bot/list/goToStopLimit';
import { useQuery } from '@/network/query/useQuery';
import { useStateFromLocalStorage, ValueType } from '@/network/store/useStateFromLocalStorage';
import { botCounts } from '@/trade_api/bots/botCounts';
import { HorizontalTips } from '@/component/view/HorizontalTips';

/** Stop-limit orders were bots once. Who misses theirs in the list is told where they are, until they have been there. */
export const StopLimitNotice = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { data } = useQuery(botCounts('running'));
  const { value, isInitialized, setValue } = useStateFromLocalStorage<string>({
    key: 'KEY_STOP_LIMIT_PRO_MIGRATION_SHOWN',
    valueType: ValueType.string,
  });
  // Both defaults lead to 0: no answer yet, and an answer without this kind.
  const { count = 0 } = data?.find(({ orderType }) => orderType === ExchangeOrderType.SL_Pro) ?? {};
  // Waits for the storage, as the tip would otherwise flash up for users who have the mark. Its
  // text doesn't matter, only that there is one.
  if (!isInitialized || value !== undefined || !count) return null;
  return (
    <HorizontalTips
      text={st('stop_limit_pro_migration_count', { count })}
      buttonText={st('button_go_check')}
      onButtonPress={() => {
        setValue('true');
        goToStopLimit();
      }}
      style={style.notice}
    />
  );
};

const styles = createStyles(() => ({ notice: { marginHorizontal: 16, marginBottom: 12 } }));
