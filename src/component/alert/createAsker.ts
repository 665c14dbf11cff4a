import type { ReactElement } from 'react';
import { Observable } from 'rxjs';
import { type Overlay, showOverlay } from '../overlay/overlays';

/**
 * Asks above everything, and takes the first answer. A newer question of the same kind takes the place of the last,
 * which then never answers.
 */
export const createAsker = () => {
  let shown: Overlay | undefined;
  return <Answer>(draw: (answer: (given: Answer) => () => void) => ReactElement): Observable<Answer> =>
    new Observable((subscriber) => {
      shown?.destroy();
      const answer = (given: Answer) => () => {
        overlay.destroy();
        subscriber.next(given);
        subscriber.complete();
      };
      const overlay: Overlay = showOverlay(() => draw(answer));
      shown = overlay;
    });
};
