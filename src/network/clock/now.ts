let timestampOffset = 0;

/** The exchange's time in milliseconds: the phone's, put right by what the servers last said. */
export const now = (): number => Date.now() - timestampOffset;

/** Whole seconds in milliseconds by which the phone's clock is ahead of the servers', for what can't call `now`. */
export const clockLead = (): number => Math.round(timestampOffset / 1000) * 1000;

/** Takes the phone's lead over the servers from their time at this moment. */
export const syncServerTime = (serverTime: number) => {
  timestampOffset = Date.now() - serverTime;
};
