import { type ComponentType, lazy, type ReactNode, Suspense, useState } from 'react';
import { ErrorBoundary } from './ErrorBoundary';

interface Options {
  /** Name in error reports. */
  name: string;
  /** Shown while the code is loading. */
  fallback?: ReactNode;
  /** Called after an error. */
  onFailure?: () => void;
  /** Replaces the view after an error. By default, nothing is shown. */
  Problem?: ComponentType<{ onRetry: () => void }>;
}

interface LazyView<Props> {
  View: ComponentType<Props>;
  /** Loads the code in advance. */
  preload: () => Promise<unknown>;
}

/** A view whose code is loaded when it is first rendered. Errors stay within the view, and a retry loads the code again. */
export const lazyView = <Props extends object>(
  load: () => Promise<ComponentType<Props>>,
  { fallback, ...boundary }: Options,
): LazyView<Props> => {
  let loaded: ComponentType<Props> | undefined;
  const preload = async () => {
    loaded = await load();
    return { default: loaded };
  };
  // After an error, React's lazy components can't load again, so each retry needs a new one. It is wrapped in an object, as
  // `useState` would call a component like any other function.
  const createContent = () => ({ Content: loaded ?? lazy(preload) });

  const View = (props: Props) => {
    const [{ Content }, setContent] = useState(createContent);
    return (
      <ErrorBoundary {...boundary} onRetry={() => setContent(createContent())}>
        <Suspense fallback={fallback}>
          <Content {...props} />
        </Suspense>
      </ErrorBoundary>
    );
  };
  return { View, preload };
};

/** A lazy view with its own texts. `load` returns `Promise.all([import('./File'), loadTexts('folder')])`. */
export const lazySection = <Props extends object>(
  load: () => Promise<readonly [{ default: ComponentType<Props> }, unknown]>,
  options: Options,
): LazyView<Props> => lazyView(async () => (await load())[0].default, options);
