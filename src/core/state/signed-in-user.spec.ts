import { TestBed } from '@angular/core/testing';
import { Resource } from './resource';
import { SETTINGS } from '../server/settings';
import { forgetUser, type SignInData } from './signed-in-user';

const data: SignInData = {
  entityId: 'E1',
  resourceId: 'R1',
  personId: 'P1',
  name: 'Amina',
  credentials: { token: 'user', repositoryAccess: { url: '/repository/', token: 'repo' } },
  facilities: [
    {
      fId: 10,
      name: 'General',
      teams: [{ teamId: 'T1', teamName: 'Desk', teamUserSettings: { teamHead: 'Y' } }, { teamId: 'T2' }],
    },
    { facilityId: 20, name: 'Harbour' },
  ],
};

it('a user who signs out leaves nothing behind for the next one', () => {
  TestBed.configureTestingModule({ providers: [{ provide: SETTINGS, useValue: {} }] });
  const resource = TestBed.inject(Resource);
  resource.lang = 'ar';
  const before = { ...resource };

  resource.initializeData(data);
  expect(resource.teams).toEqual([{ teamId: 'T1', name: 'Desk' }]);
  expect(resource.selectedFacility?.name).toBe('General');
  expect(resource.facilities.map(({ fId }) => fId)).toEqual([10, 20]);
  expect(resource.teamInfo[0]).toMatchObject({
    facilityId: 10,
    teams: [{ teamUserSettings: { teamHead: 'Y' } }, {}],
  });

  resource.keptLists = new Map([['titles', [{ code: 'MR', desc: 'Mr' }]]]);
  forgetUser(resource);
  expect({ ...resource }).toEqual(before);
});
