import { useState } from 'react';
import { useSettledValue } from '@/change/useSettledValue';
import { type Stake, termAt } from '@/earn/staking/stakes';
import { now } from '@/network/clock/now';

/**
 * The stake that the user has selected from the latest `stakes`, at first the first one. It can change while the form is open: it
 * can be redeemed on another device, or renewed at the end of its term.
 */
export const useSelectedStake = (stakes: readonly [Stake, ...Stake[]]) => {
  const [stakeAtSelection, selectStake] = useState<Stake>(stakes[0]);
  const latestStake = stakes.find(({ txid }) => txid === stakeAtSelection.txid);
  const stake = termAt(latestStake ?? stakeAtSelection, now());
  const getStakeReadByUser = useSettledValue(stake, {
    displayedText: JSON.stringify(stake),
    userInput: stake.txid,
  });
  return {
    /** The stake to display, with its current term. */
    stake,
    /** The stake was redeemed meanwhile. It is still displayed, but the user has to select another one. */
    isSelectionMissing: !latestStake,
    selectStake,
    /** Call this at the tap. If `stake` has changed in the second before, returns the previous one, which the user has read. */
    getDisplayedStake: () =>
      // The next term can have started since the last render.
      termAt(getStakeReadByUser(), now()),
  };
};
