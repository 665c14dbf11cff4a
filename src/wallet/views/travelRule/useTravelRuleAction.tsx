import { type ReactElement, useEffect } from 'react';
import { useStr } from '@/base/texts/translate';
import { appSheet, openSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { useIsUnderKoreanRules } from '@/wallet/travelRule/travelRule';

/**
 * Opens a sheet as soon as the page is shown, but only for users under Korean regulation. `beforePresent` is called right before.
 * Pass constants, as a new `content` or `beforePresent` opens the sheet again.
 */
export const useTravelRuleAction = (content: ReactElement, beforePresent?: () => void) => {
  const isUnderKoreanRules = useIsUnderKoreanRules();
  useEffect(() => {
    if (!isUnderKoreanRules) return;
    beforePresent?.();
    openSheet(content, { dismissOnPanDown: false });
  }, [isUnderKoreanRules, content, beforePresent]);
};

/** Notice for withdrawals to Korean exchanges. */
export const TravelRuleSheet = () => {
  const st = useStr();
  return (
    <SheetContentWrap
      title={st('warning')}
      content={st('withdraw_to_korean_exchange_tips')}
      confirmButton={st('button_ok')}
      onConfirm={appSheet.dismissAll}
    />
  );
};
