import { font } from '@/base/theme/font';
import type { Theme } from '@/base/theme/theme';

/** Title below a page's icon. */
export const centredTitle = (t: Theme) =>
  ({
    marginTop: 12,
    ...font.title,
    fontWeight: '600',
    textAlign: 'center',
    color: t.accent,
  }) as const;

/** Text below that title. */
export const centredText = (t: Theme) =>
  ({ maxWidth: 320, ...font.body, textAlign: 'center', color: t.secondary }) as const;
