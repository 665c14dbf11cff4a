/*
 * Lets a user's existing copy join strategies that its lead trader already runs. The button takes
 * the running strategies from the query, removes those the copy has joined and appears only if
 * some are left. Pressing it opens a sheet with that remainder. The sheet keeps the selected ids
 * in its own state, sends them through `joinStrategies` and then calls `onDone`, which closes it.
 */
import { useState } from 'react';
import { Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { botData } from '@/bot/card/botState';
import { botLockKey } from '@/bot/change/changeBot';
import { joinedStrategies, joinStrategies } from '@/bot/copy/joinStrategies';
import { runningStrategies, type Strategy } from '@/bot/copy/runningStrategies';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { CopyBotOrderFollowType } from '@/bot/terms';
import { useBusy } from '@/change/busy';
import { mayHaveSucceeded } from '@/change/reportOutcome';
import { VButton } from '@/component/button/VButton';
import { ParamsList } from '@/component/row/ParamsList';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { coinName } from '@/market/pair/coinName';
import { useQuery } from '@/network/query/useQuery';
import { AutoCopyBotStrategyList } from './AutoCopyBotStrategyList';

interface Props {
  /** The user's copy of a lead trader. */
  copy: ExchangeOrder;
  /** Strategies that the copy doesn't follow yet. */
  strategies: readonly Strategy[];
  /**
   * Called after joining unless the outcome rules out success. The opener closes the sheet here.
   */
  onDone: () => void;
}

const AddRunningStrategySheet = ({ copy, strategies, onDone }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const [selectedIds, setSelectedIds] = useState<string[]>([]);
  // The lock belongs to the copy, not to this sheet, so another change that holds the same key
  // also shows the button as loading.
  const isBusy = useBusy(botLockKey(copy));
  const join = async () => {
    const outcome = await joinStrategies(copy, selectedIds);
    // If `mayHaveSucceeded` is false, the sheet stays open and keeps the selection, so the user
    // can try again without ticking everything anew.
    if (mayHaveSucceeded(outcome)) onDone();
  };
  return (
    <SheetFrame
      title={st('copy_strategies_add')}
      actions={[
        {
          text: st('copy_strategies_join', { count: selectedIds.length }),
          onPress: () => void join(),
          loading: isBusy,
          disabled: selectedIds.length === 0,
        },
      ]}
    >
      <Text style={style.text}>{st('copy_strategies_text')}</Text>
      <AutoCopyBotStrategyList
        {...{ strategies, selectedIds }}
        hasFixedAmount={botData(copy).follow_type !== CopyBotOrderFollowType.FIX_RATIO}
        onChange={setSelectedIds}
      />
      <ParamsList
        data={[
          {
            title: st('copy_strategies_funds'),
            value: num(copy.exchangeCopyBotOrder?.usable_quote_amount, {
              precision: 2,
              coin: coinName(copy.quote),
              rounding: 'floor',
            }),
          },
        ]}
      />
    </SheetFrame>
  );
};

/**
 * Button on a copy of a lead trader, who runs several bots ("strategies"). Opens those that the copy doesn't follow yet. Hidden
 * if there are none.
 */
export const AddRunningStrategies = ({ copy }: { copy: ExchangeOrder }) => {
  const st = useStr();
  const { copyFrom = '', orderType: type } = copy;
  const joinedIds = joinedStrategies(copy);
  // `undefined` differs from an empty list here: a copy with no joined strategies can still join
  // some, but one whose joined ids are unknown can't.
  const canJoin = copy.isRunning && isFollow(copy) && joinedIds !== undefined;
  const { data } = useQuery({ ...runningStrategies({ id: copyFrom, type }), enabled: canJoin });
  // With "a", "b" and "c" running and "a" joined, "b" and "c" remain. Until the query has data,
  // the list is empty and the button stays hidden.
  const strategies = data?.filter(({ id }) => !joinedIds?.includes(id)) ?? [];
  // `canJoin` is checked again, as a copy that has just ended still has strategies in the query's cache.
  if (!canJoin || !strategies.length) return null;
  const open = () => {
    // `close` is wrapped in a function because the element is created before `openSheet` returns.
    // Passing `close` directly would read the constant before it is initialized and throw. The
    // sheet keeps the strategies of this moment, even if the query loads newer ones.
    const close = openSheet(
      <AddRunningStrategySheet copy={copy} strategies={strategies} onDone={() => close()} />,
    );
  };
  return <VButton text={st('copy_strategies_add')} onPress={open} />;
};

const styles = createStyles((t) => ({
  text: { ...font.body, color: t.accentSub },
}));
