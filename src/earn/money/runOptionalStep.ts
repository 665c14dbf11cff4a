/** Result of a redemption. Its last step, which collects the profit, is optional. */
export interface TransactionResult {
  /** Why collecting the profit failed. */
  optionalStepError?: unknown;
}

/** Runs a step after the money has moved, such as collecting the profit. Its failure doesn't make the transaction fail. */
export const runOptionalStep = async (step: () => Promise<unknown>): Promise<TransactionResult> => {
  try {
    await step();
    return {};
  } catch (optionalStepError) {
    return { optionalStepError };
  }
};
