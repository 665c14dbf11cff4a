/** Result of a redemption. Its last step, which claims the profit, is optional. */
export interface TransactionResult {
  /** Why claiming the profit failed. */
  optionalStepError?: unknown;
}

/** Runs a step after the money has moved, such as claiming the profit. Its failure doesn't make the transaction fail. */
export const runOptionalStep = async (step: () => Promise<unknown>): Promise<TransactionResult> => {
  try {
    await step();
    return {};
  } catch (optionalStepError) {
    return { optionalStepError };
  }
};
