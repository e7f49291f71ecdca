/*
 * Lets several launches overlap and answers them by hand, to see which of them still open
 * something.
 */
import { expect, test } from 'vitest';
import { cancelLaunch, launch, setStage } from './launch';

test('a slow start is dropped when another was begun, it was given up, or the user went elsewhere', async () => {
  let place = 'home';
  setStage({ place: () => place, play: () => {} });
  const opened: string[] = [];
  const answers: ((name: string) => void)[] = [];
  const begin = () =>
    launch(
      () => new Promise<string>((resolve) => answers.push(resolve)),
      (name) => void opened.push(name),
    );
  // Beginning the second ends the first, so the first answer comes too late.
  const [first, second] = [begin(), begin()];
  answers[0]!('first');
  answers[1]!('second');
  await Promise.all([first, second]);
  expect(cancelLaunch()).toBe(false);
  const given = begin();
  expect(cancelLaunch()).toBe(true);
  // Giving up already settles the promise, so this doesn't hang although no answer has come yet.
  await given; // whatever becomes of its answer
  answers[2]!('given up');
  const late = begin();
  place = 'live';
  answers[3]!('late');
  await late;
  expect(opened).toEqual(['second']);
});
