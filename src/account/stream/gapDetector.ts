/**
 * Milliseconds. Pages load their lists while the connections open. If that takes longer, updates between the two may be missing, so
 * the lists are loaded again.
 */
const maxOpeningTime = 1000;

/**
 * Calls `onGap` when updates may have been missed, on one of two connections: the common one, whose messages usually have sequence
 * numbers, and the one for bots, whose messages have none.
 */
export const createGapDetector = (onGap: () => void) => {
  const startTime = Date.now();
  const hasOpenedLate = () => Date.now() - startTime > maxOpeningTime;
  let lastSeq: number | undefined;
  return {
    onCommonOpen: () => {
      // After an earlier sequence number, the next message shows whether there is a gap.
      if (lastSeq === undefined && hasOpenedLate()) onGap();
    },
    onCommonMessage: ({ channel, seq }: { channel: string; seq?: number }) => {
      if (seq === undefined) return;
      if (lastSeq !== undefined) {
        // A "pong" repeats the last number.
        const expectedSeq = channel === 'pong' ? lastSeq : lastSeq + 1;
        if (seq !== expectedSeq) onGap();
      }
      lastSeq = seq;
    },
    onBotsOpen: () => {
      // Without sequence numbers, a gap can't be ruled out.
      if (hasOpenedLate()) onGap();
    },
  };
};
