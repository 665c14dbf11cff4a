import { $st } from '@/base/texts/translate';

/** Rejects a change before it is sent, if a figure that it needs isn't known yet. */
export const unknownFigureError = () => ({
  code: 'FIGURE_UNKNOWN',
  message: $st('error_code_FIGURE_UNKNOWN'),
});
