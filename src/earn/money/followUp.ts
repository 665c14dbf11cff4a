import { $st } from '@/base/texts/translate';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { toast } from '@/component/toast/toast';

/** The money has moved. What should have followed may have not. */
export interface Done {
  /** Why profit was not collected. */
  missed?: unknown;
}

/** A step behind one that went through: when it fails, the first one stands all the same. */
export const followUp = async (step: () => Promise<unknown>): Promise<Done> => {
  try {
    await step();
    return {};
  } catch (missed) {
    return { missed };
  }
};

export const tellMissed = (end: ChangeOutcome<Done>) => {
  if (end.end !== 'accepted' || end.reply.missed === undefined) return;
  // This is no error message: its readers would redeem once more.
  toast($st('earn_redeemed_without_profit'), 6000);
};
