/*
 * Resolves one shared style sheet against the theme through `useStyle`, so it has to be called as
 * a hook, while a component renders.
 */
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

/** Shared styles of pages for sign-in and passwords. */
export const useAppStyle = () => useStyle(styles);

/**
 * `textInput` takes its height from its parent. The outline of 0 hides the browser's focus ring.
 */
const styles = createStyles((t) => ({
  flex1: { flex: 1 },
  actionBar: {
    height: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  textPageTitle: { ...font.figure, fontWeight: '600', color: t.accent },
  textContent: { ...font.body, color: t.secondary },
  textInput: {
    height: '100%',
    paddingHorizontal: 12,
    fontSize: 16,
    color: t.accent,
    outlineWidth: 0,
    outlineStyle: 'solid',
  },
}));
