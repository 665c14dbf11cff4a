import type { Observable } from 'rxjs';
import type { OutcomeReporter } from '@/bot/change/changeBot';
import type { TransferResult } from '@/bot/change/transferOfBot';

export interface TransferOptions {
  /** Asks for an additional confirmation before funds are added to a spot grid. Ignored for other bots. */
  confirm?: Observable<boolean>;
  /** Called when the server has accepted the transfer. */
  onAccepted: () => void;
  onOutcome: OutcomeReporter<TransferResult>;
}
