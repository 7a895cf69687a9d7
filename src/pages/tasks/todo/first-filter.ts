import type { FilterSheetData } from '../filter-cmp/filter-sheet';

/**
 * How the task list is shown before the user has said so: `item` is what the tasks of a group share, and `itemName`
 * and `subItem` lead to what it is called.
 */
export const FIRST_FILTER: FilterSheetData = {
  group: [
    { name: 'Date', item: 'dueByDttm', type: 'D' },
    { name: 'Location', item: 'locationCode', itemName: 'patientInfo', subItem: 'location' },
    { name: 'Task group', item: 'taskGroupCode', itemName: 'taskGroupDetail', subItem: 'v_group_desc' },
    { name: 'Task', item: 'taskCode', itemName: 'taskDetails', subItem: 'task_desc' },
    { name: 'Patient', item: 'patientId', itemName: 'patientInfo', subItem: 'patientName' },
  ],
  filter: [
    {
      label: 'Show By',
      type: 'segment',
      options: [
        { name: 'List', item: 'L' },
        { name: 'Date', item: 'D' },
      ],
      selected: 'List',
    },
  ],
  groupType: 'segment',
};
