import { createContext, useContext, useLayoutEffect } from 'react';

/** Called by loading indicators when they appear. Returns a function for when they disappear. */
export const LoadingContext = createContext<() => () => void>(() => () => {});

/** Reports that a part of the content is loading: a sheet opens only afterwards. */
export const useReportLoading = (isLoading = true) => {
  const startLoading = useContext(LoadingContext);
  useLayoutEffect(() => (isLoading ? startLoading() : undefined), [isLoading, startLoading]);
};
