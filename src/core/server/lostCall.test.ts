import { type CallStatus, judgeRetry, provenStatus } from './lostCall';

const statuses: Readonly<Record<CallStatus<string>['is'], CallStatus<string>>> = {
  done: { is: 'done', answer: 'its number' },
  notDone: { is: 'notDone' },
  unknown: { is: 'unknown' },
};
test.each([
  { found: 'done', mayStillArrive: true, proves: 'done' },
  { found: 'notDone', mayStillArrive: true, proves: 'unknown' },
  { found: 'notDone', mayStillArrive: false, proves: 'notDone' },
  { found: 'unknown', mayStillArrive: false, proves: 'unknown' },
] as const)('a search for a lost call: %j', ({ found, mayStillArrive, proves }) =>
  expect(provenStatus(statuses[found], { mayStillArrive })).toEqual(statuses[proves]),
);

test.each([
  { lostCall: 'done', isChanged: false, addsRecord: true, retry: 'needless' },
  { lostCall: 'done', isChanged: false, addsRecord: false, retry: 'needless' },
  { lostCall: 'done', isChanged: true, addsRecord: true, retry: 'duplicate' },
  { lostCall: 'done', isChanged: true, addsRecord: false, retry: 'safe' },
  { lostCall: 'notDone', isChanged: false, addsRecord: true, retry: 'safe' },
  { lostCall: 'unknown', isChanged: false, addsRecord: true, retry: 'maybeDuplicate' },
  { lostCall: 'unknown', isChanged: false, addsRecord: false, retry: 'safe' },
] as const)('another try after a lost call: %j', ({ lostCall, retry, ...change }) =>
  expect(judgeRetry({ status: statuses[lostCall], ...change }).is).toBe(retry),
);
