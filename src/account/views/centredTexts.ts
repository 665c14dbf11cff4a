import type { Theme } from '@/base/theme/theme';

/** The title below a page's picture. */
export const centredTitle = (t: Theme) =>
  ({
    marginTop: 12,
    fontSize: 20,
    lineHeight: 28,
    fontWeight: '600',
    textAlign: 'center',
    color: t.accent,
  }) as const;

/** What is said below that title. */
export const centredText = (t: Theme) =>
  ({ maxWidth: 320, fontSize: 14, lineHeight: 20, textAlign: 'center', color: t.secondary }) as const;
