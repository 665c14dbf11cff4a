import { type ReactElement, useEffect } from 'react';
import { useStr } from '@/base/texts/translate';
import { appSheet, openSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { useIsUnderKoreanRules } from '@/wallet/travelRule/travelRule';

/** Shows a sheet to those for whom Korea's rules hold. The caller keeps both values stable. */
export const useTravelRuleAction = (content: ReactElement, beforePresent?: () => void) => {
  const isConcerned = useIsUnderKoreanRules();
  useEffect(() => {
    if (!isConcerned) return;
    beforePresent?.();
    openSheet(content, ['50%'], { dismissOnPanDown: false });
  }, [isConcerned, content, beforePresent]);
};

/** What to know before coins go to a Korean exchange. */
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
