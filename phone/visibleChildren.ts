interface Shown {
  view: string;
  props: Record<string, unknown>;
}

/** The visible children of a view: only the top page of a stack, and only the open tab. */
export const visibleChildren = <View extends Shown>({ view, children }: { view: string; children: View[] }) =>
  (view === 'RNSScreenStack' ? children.slice(-1) : children).filter(
    ({ props }) => props.display !== 'none' && props.activityState !== 0,
  );
