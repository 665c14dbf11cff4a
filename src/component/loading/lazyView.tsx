import { type ComponentType, lazy, type ReactNode, Suspense, useState } from 'react';
import { Boundary } from './Boundary';

interface Options {
  /** Names the view in the report of a failure. */
  name: string;
  /** Stands there while the code is on its way. */
  fallback?: ReactNode;
  onFailure?: () => void;
  Problem?: ComponentType<{ onRetry: () => void }>;
}

interface LazyView<Props> {
  View: ComponentType<Props>;
  /** Brings the code ahead of time, so that the view is drawn at once. */
  preload: () => Promise<unknown>;
}

/** A view whose code arrives when it is first drawn. It fails alone, and each new try asks for the code again. */
export const lazyView = <Props extends object>(
  load: () => Promise<ComponentType<Props>>,
  { fallback, ...boundary }: Options,
): LazyView<Props> => {
  let loaded: ComponentType<Props> | undefined;
  const preload = async () => {
    loaded = await load();
    return { default: loaded };
  };
  const current = () => ({ Content: loaded ?? lazy(preload) });

  const View = (props: Props) => {
    const [{ Content }, setContent] = useState(current);
    return (
      <Boundary {...boundary} onRetry={() => setContent(current())}>
        <Suspense fallback={fallback}>
          <Content {...props} />
        </Suspense>
      </Boundary>
    );
  };
  return { View, preload };
};

/** The same for a view that has texts of its own: `load` brings both. */
export const lazySection = <Props extends object>(
  load: () => Promise<readonly [{ default: ComponentType<Props> }, unknown]>,
  options: Options,
): LazyView<Props> => lazyView(async () => (await load())[0].default, options);
