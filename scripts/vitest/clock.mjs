// Starts each test file at the same time, as prices and balances of the sandbox depend on it. TEST_TIME sets another one, such as
// the last second of a year. Must be loaded before any module that stores `Date`.
const { now } = Date;
const offset = Date.parse(process.env.TEST_TIME ?? '2026-12-25T10:00:00Z') - now();
const testNow = () => now() + offset;
Date.now = testNow;
globalThis.Date = new Proxy(Date, {
  construct: (target, values, self) => Reflect.construct(target, values.length ? values : [testNow()], self),
});
