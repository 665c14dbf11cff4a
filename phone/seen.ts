interface Shown {
  view: string;
  props: Record<string, unknown>;
}

/** Of pages that lie on each other, the upper one is seen; of tabs, the open one. */
export const seen = <View extends Shown>({ view, children }: { view: string; children: View[] }) =>
  (view === 'RNSScreenStack' ? children.slice(-1) : children).filter(
    ({ props }) => props.display !== 'none' && props.activityState !== 0,
  );
