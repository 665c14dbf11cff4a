import { useState } from 'react';
import { PagedRows } from '@/component/list/PagedRows';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { roundsOf, useRecord } from '@/earn/dual/bot/rounds';
import { DCAutoStrategyState } from '@/earn/dual/bot/stateFields';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { Drawer as ExpandButton } from './Drawer';
import { ItemCycleComponent as RoundCard } from './ItemCycleComponent';

interface Props {
  bot: DualAutoBotOrder;
  /** Number of rounds that are shown at first. */
  initialCount?: number;
}

/** Report of a dual investment bot: lists its rounds, newest first. Each round is one investment with its payout. */
export const ArbitrageReport = ({ bot, initialCount = Infinity }: Props) => {
  const { st } = useDualTexts();
  const [isOpen, setOpen] = useState(false);
  const { hm_order_id, strategy_state, current_invest } = bot;
  const { records, ...list } = useRecord(hm_order_id, strategy_state !== DCAutoStrategyState.closed);
  const rounds = records && roundsOf(records);
  return (
    <>
      <PagedRows
        rows={isOpen ? rounds : rounds?.slice(0, initialCount)}
        list={list}
        emptyState={st('dual_bot_rounds_none')}
      >
        {(round) => (
          // Only the running round displays `expireTime`, the end of the current investment.
          <RoundCard key={round.number} round={round} expireTime={current_invest?.expire_time} />
        )}
      </PagedRows>
      {rounds && rounds.length > initialCount && (
        <ExpandButton showEnfolder={isOpen} onShowEnfolderChange={setOpen} />
      )}
    </>
  );
};
