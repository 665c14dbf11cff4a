import { createContext, use, useEffect, useEffectEvent } from 'react';

/** Lets the confirmation of a bot lead to its stop-loss, whose field can be in a collapsed section of the form. */
interface StopLossRequest {
  isPending: boolean;
  setPending: (isPending: boolean) => void;
}

export const StopLossRequestContext = createContext<StopLossRequest>({
  isPending: false,
  setPending: () => {},
});

/** Returns a function that opens the stop-loss of the form. */
export const useOpenStopLoss = () => {
  const { setPending } = use(StopLossRequestContext);
  return () => setPending(true);
};

/** Calls `open` when the stop-loss is requested, also if the field appears only then. */
export const useStopLossRequest = (open: () => void, { isEnabled = true } = {}) => {
  const { isPending, setPending } = use(StopLossRequestContext);
  const openOnce = useEffectEvent(() => {
    setPending(false);
    open();
  });
  useEffect(() => {
    if (isPending && isEnabled) openOnce();
  }, [isPending, isEnabled]);
};
