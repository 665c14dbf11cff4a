// Starts the simulated exchange for developers.

import { bindDemoPhone, howToSignIn, printCode, printFirstDeposit } from './howToSignIn';
import { startSandbox } from './startSandbox';

try {
  const sandbox = await startSandbox({
    port: Number(process.env.SANDBOX_PORT ?? 8090),
    onCode: printCode,
    onFirstDeposit: printFirstDeposit,
  });
  // Withdrawals from the demo account need a second factor.
  await bindDemoPhone(sandbox.origin);
  console.log(`The sandbox exchange answers at ${sandbox.origin}\n${howToSignIn(sandbox.origin)}`);
  // The terminal and npm may both send the signal. The second one must not interrupt closing.
  for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => void sandbox.close());
} catch (error) {
  console.error(error instanceof Error ? error.message : error);
  process.exitCode = 1;
}
