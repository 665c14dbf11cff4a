import { bindDemoPhone, howToSignIn, printCode, printFirstDeposit } from './howToSignIn';
import { startSandbox } from './startSandbox';

try {
  const sandbox = await startSandbox({
    port: Number(process.env.SANDBOX_PORT ?? 8090),
    onCode: printCode,
    onFirstDeposit: printFirstDeposit,
  });
  await bindDemoPhone(sandbox.origin);
  console.log(`The sandbox exchange answers at ${sandbox.origin}\n${howToSignIn(sandbox.origin)}`);
  // A terminal and npm may both pass the signal on: the second one must not cut the closing short.
  for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => void sandbox.close());
} catch (error) {
  console.error(error instanceof Error ? error.message : error);
  process.exitCode = 1;
}
